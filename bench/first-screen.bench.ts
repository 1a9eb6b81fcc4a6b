import { median, type Figure, type Visit } from './bench';

const runs = 25;
const medianOf = (visits: readonly Visit[], name: 'time' | 'firstPaint' = 'time') =>
  median(visits.map((each) => each[name]));

/** What somebody waits for who opens the application for the first time, on a slow phone. */
export async function run(): Promise<Figure[]> {
  const [ours, peer]: [Visit[], Visit[]] = [[], []];
  for (let round = 0; round < runs; round++) {
    peer.push(await window.visit('bench/ionic', 'ion-item.hydrated > ion-label'));
    ours.push(await window.visit('.', '.products-list-taxonomies .name'));
  }
  const { script, style } = ours[0]!;
  return [
    { name: "the guest's first screen", value: medianOf(ours), limit: medianOf(peer), unit: ' ms' },
    { name: 'its frame', value: medianOf(ours, 'firstPaint'), unit: ' ms' },
    { name: 'script', value: script / 1024, unit: ' KB' },
    { name: 'style', value: style / 1024, unit: ' KB' },
    { name: 'peer: script', value: peer[0]!.script / 1024, unit: ' KB' },
    { name: 'peer: style', value: peer[0]!.style / 1024, unit: ' KB' },
  ];
}
