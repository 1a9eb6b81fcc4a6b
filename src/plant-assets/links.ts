import { link } from '../foundation/router';

/** The sites of a location; without one, those of the person's own. */
export const goToSites = link('qel/sites', {} as { readonly tqLoc?: string });
export const goToSite = link('qel/sites/:siteId');
