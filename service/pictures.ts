import { random } from './company/random.ts';

const SHAPES = [
  // A bearing, a gear wheel's blank, a bolt, a belt on two pulleys, a box.
  '<circle cx="100" cy="100" r="70"/><circle cx="100" cy="100" r="48" fill="#fff"/><circle cx="100" cy="100" r="30"/>',
  '<path d="M100 25l18 22 28-6 2 29 27 10-13 26 13 26-27 10-2 29-28-6-18 22-18-22-28 6-2-29-27-10 13-26-13-26 27-10 2-29 28 6z"/>',
  '<path d="M70 30h60v35h-60z"/><path d="M84 65h32v105h-32z"/>',
  '<path d="M60 60a40 40 0 1 0 0 80l90-15a25 25 0 0 0 0-50z" fill="none" stroke-width="12" stroke="currentColor"/>',
  '<path d="M40 70l60-30 60 30v65l-60 30-60-30z"/>',
];
const COLOURS = ['#37474f', '#455a64', '#5d4037', '#4e342e', '#263238'];

/** A drawing for a picture's address, always the same one; every twelfth picture is missing. */
export function picture(path: string): string | undefined {
  const source = random(path);
  if (source.chance(1 / 12)) return undefined;
  const colour = source.pick(COLOURS);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" fill="${colour}" color="${colour}"><path fill="#fff" d="M0 0h200v200H0z"/>${source.pick(SHAPES)}</svg>`;
}
