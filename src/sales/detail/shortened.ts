/** With three dots in place of what is over. */
export const shortened = (text: string, most: number) =>
  text.length > most ? `${text.slice(0, most - 3)}...` : text;
