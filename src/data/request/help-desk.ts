const env = import.meta.env ?? {};

/** Whom people ask for help; settings of the build. */
export const helpDesk = {
  /** For suspended accounts. */
  accounts: env.VITE_HELP_DESK_ACCOUNTS ?? '8005550142',
  phone: env.VITE_HELP_DESK_PHONE ?? '8005550177',
  email: env.VITE_HELP_DESK_EMAIL ?? 'helpdesk@torvek.example',
} as { readonly accounts: string; readonly phone: string; readonly email: string };

/** Ten digits as (NNN) NNN-NNNN. */
export const formatHelpDeskPhone = (digits: string) =>
  digits.replace(/^(\d{3})(\d{3})(\d{4})$/, '($1) $2-$3');
