import { request } from '../request/request';
import { checkStatus } from './operations';
import { first } from './silent';

/**
 * Whether the server answers: a device counts as online also where its network leads nowhere. Whoever can do nothing
 * without it waits as for anything else: a slow one takes what they send, too.
 */
export const isHeard = async (timeout?: number) =>
  (await request(checkStatus, {}, { ...first, timeout })).fate !== 'unknown';
