import type { Tool } from '../../components/tools/tools';
import { goToContact, goToContactForm, goToQuoteForm } from '../links';

/** The ways to reach the company. */
export const ways: readonly Tool<unknown>[] = [
  { text: 'General Information', icon: 'info-circle', route: () => goToContact.hash() },
  { text: 'Contact Form', icon: 'envelope', route: () => goToContactForm.hash() },
  { text: 'Request a Quote', icon: 'file-alt', route: () => goToQuoteForm.hash() },
];
