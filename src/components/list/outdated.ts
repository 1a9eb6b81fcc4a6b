import { sameWords } from '../../data/request/failure-message';

/** For what is read after a save: nobody may take a failure for one of the save, and save it once more. */
export const outdated = sameWords('The list could not be loaded again. It may lack what was saved last.');
