/** What a search compares: "Québec" and "quebec" are the same. */
export const searchable = (text: string) => text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');
