/*
 * Turns contact and feedback forms into company mail, with a recipient for each form. The table
 * calls message while the module loads, which works because function declarations are hoisted; a
 * const arrow in its place would not be initialised yet.
 */
import { mail } from '../company/mail.ts';
import { type Call, type Operation, type Operations } from '../operation.ts';

/** What people write to the company: it arrives as mail. */
export const messages: Operations = {
  'feedback.submitWebsite': message('feedback@torvek.example', ['name', 'email', 'comments']),
  'contact.torvekIndustries': message('contact@torvek.example', ['name', 'email', 'comments']),
  'contact.humanResources': message('people@torvek.example', ['name', 'email', 'comments']),
  'contact.supplierPortalFeedback': message('suppliers@torvek.example', ['name', 'email', 'comments']),
  'contact.requestQuote': message('quotes@torvek.example', ['name', 'email', 'qty', 'partNo']),
};

function message(to: string, required: readonly string[]): Operation {
  return {
    required,
    answer({ company, params }: Call) {
      // The whole of params is written out, optional fields included.
      company.get(mail).push({ to, subject: `Message from ${params.name}`, text: JSON.stringify(params) });
      return { success: true };
    },
  };
}
