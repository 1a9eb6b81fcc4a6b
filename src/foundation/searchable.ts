/**
 * What a search compares: "Québec" and "quebec" are the same, and so are "Mary  Jones" and "Mary Jones", which look alike
 * on the screen. Most texts have no accents, and lists have many.
 */
export const searchable = (text: string) => {
  const lower = text.toLowerCase().replace(/\s+/g, ' ');
  return /[^\0-~]/.test(lower) ? lower.normalize('NFD').replace(/\p{M}/gu, '') : lower;
};
