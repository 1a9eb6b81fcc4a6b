import { Saves } from '../data/record';

/** Whatever shows savings or their sums hears here that one was saved, approved or rejected. */
export const changes = new Saves();
