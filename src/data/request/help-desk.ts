/** Ten digits as (NNN) NNN-NNNN. */
export const formatHelpDeskPhone = (digits: string) =>
  digits.replace(/^(\d{3})(\d{3})(\d{4})$/, '($1) $2-$3');
