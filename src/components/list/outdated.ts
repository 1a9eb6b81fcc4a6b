import { sameWords } from '../../data/request/failure-message';
import type { Store } from '../../data/store';

/** For what is read after a save: nobody may take a failure for one of the save, and save it once more. */
export const outdated = sameWords('The list could not be loaded again. It may lack what was saved last.');

/** Reads again what a list or a map of it shows, though nobody has asked for that. */
export const renewShown = (store: Store<any>) => store.renew(store.hasLoaded ? { told: outdated } : {});
