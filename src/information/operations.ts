import { ERROR_GENERAL, Refusal } from '../data/request/error-codes';
import { type AnyReply, operation } from '../data/request/operation';
import { service } from '../data/request/service';

/** Anything but a plain yes means that it wasn't taken. */
function onlySuccess(reply: AnyReply) {
  if (reply.success !== true) throw new Refusal(ERROR_GENERAL);
  return reply;
}

export const feedback = service({
  submit: operation({
    name: 'feedback.submitWebsite',
    changes: [],
    adds: true,
    params: { debug: true },
    complete: onlySuccess,
    options: { subject: 'feedback', failureMessage: 'Error submitting feedback, please try again' },
  }),
});

/** Messages to the company's departments, by the names that the server gives these. */
export const contact = service({
  torvekIndustries: operation({ name: 'contact.torvekIndustries', changes: [], adds: true }),
  humanResources: operation({ name: 'contact.humanResources', changes: [], adds: true }),
  supplierPortalFeedback: operation({ name: 'contact.supplierPortalFeedback', changes: [], adds: true }),
  requestQuote: operation({ name: 'contact.requestQuote', changes: [], adds: true }),
});

export const branches = operation({ name: 'locations.search', shows: [], rows: 'locations' });
