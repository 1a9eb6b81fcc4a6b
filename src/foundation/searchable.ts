/** What a search compares: "Québec" and "quebec" are the same. Most texts have no accents, and lists have many. */
export const searchable = (text: string) => {
  const lower = text.toLowerCase();
  return /[^\0-~]/.test(lower) ? lower.normalize('NFD').replace(/\p{M}/gu, '') : lower;
};
