import { user } from '../../data/session/current';
import { mayWrite, seesOpportunities } from '../../pipeline/access';
import { hasUserUpd } from '../access';
import type { Lead, LeadMode } from '../records/lead';

interface Offer {
  readonly modes: readonly LeadMode[];
  readonly may: (lead: Lead) => boolean;
}

/** Whoever hasn't become a customer yet is converted first. */
const asCustomer = (lead: Lead) => !!lead.CUSTOMER_NO || hasUserUpd();

/** What can be done with a lead, by what has become of it and by what the person may do. */
const offers = {
  convert: { modes: ['open'], may: hasUserUpd },
  assign: { modes: ['open'], may: hasUserUpd },
  edit: { modes: ['open', 'pending'], may: hasUserUpd },
  reOpen: { modes: ['closed'], may: hasUserUpd },
  close: { modes: ['open'], may: hasUserUpd },
  quote: {
    modes: ['open', 'converted'],
    may: (lead) => user.hasAccess('placeOrder') && asCustomer(lead),
  },
  opportunity: {
    modes: ['open', 'converted'],
    // Teams have no opportunities: nobody converts a lead for nothing.
    may: (lead) => mayWrite() && seesOpportunities() && asCustomer(lead),
  },
} satisfies Record<string, Offer>;

export type OfferName = keyof typeof offers;

export function isOffered(name: OfferName, lead: Lead): boolean {
  const { modes, may }: Offer = offers[name];
  return modes.includes(lead.LEAD_MODE) && may(lead);
}
