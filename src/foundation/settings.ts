/** What a build may set for itself; the values here are the distributor's own. */
const env = import.meta.env ?? {};

export const phoneFormat: string = env.VITE_PHONE_FORMAT ?? '(###) ###-####';

export const dateFormats = { date: 'm/d/Y', time: 'g:i A', dateTime: 'm/d/Y g:i A' } as const;
