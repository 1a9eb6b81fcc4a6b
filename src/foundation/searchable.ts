import { plainMarks } from './text';

/**
 * What a search compares: "Québec" and "quebec" are the same, and so are "Mary  Jones" and "Mary Jones", which look alike
 * on the screen, or 6" and the 6” of a phone's keyboard. Most texts have none of these, and lists have many.
 */
export const searchable = (text: string) => {
  const lower = text.toLowerCase();
  if (!/[^ -~]| {2}/.test(lower)) return lower;
  return plainMarks(lower).replace(/ +/g, ' ').normalize('NFD').replace(/\p{M}/gu, '');
};
