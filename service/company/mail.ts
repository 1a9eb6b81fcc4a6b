import type { Company } from './company.ts';

/** What the company would have sent; `GET /torvek3/practice/mail` shows it. */
export interface Mail {
  to: string;
  subject: string;
  text: string;
}

export function mail(_company: Company): Mail[] {
  return [];
}
