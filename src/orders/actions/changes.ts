import { Saves } from '../../data/record';

/** Tells when something has become of a transaction at the server. */
export const changes = new Saves();
