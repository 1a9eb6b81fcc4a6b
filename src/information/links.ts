import { link } from '../foundation/router';

/** What the company tells and offers everybody. */
export const goToInformation = link('information');
export const goToAbout = link('about');
export const goToTerms = link('terms');
/** A section is the name of an anchor in the text. */
export const goToPrivacy = link('privacy/:section?');
export const goToLegal = link('legal');
export const goToCcpa = link('ccpa');
export const goToFeedback = link('appfeedback');

/** Forgets the fingerprints that sign in on this device. */
export const resetFingerprints = link('touchid');

/** How to reach the company; "contact" writes to it, "quote" asks it for a price. */
export const goToContact = link('contact');
export const goToContactForm = link('contact/contact');
export const goToQuoteForm = link('contact/quote');

/** A branch of the list is shown with it. */
interface BranchQuery {
  readonly branch?: string;
}

/** The branches, found by postal code or by state; `code` is the country's: 1 United States, 2 Canada, 3 Mexico. */
export const goToLocations = link('locations');
export const goToNearBranches = link('locations/search/:code/:zip', {} as BranchQuery);
export const goToStates = link('locations/states/:code');
export const goToStateBranches = link('locations/branches/:code/:state', {} as BranchQuery);
