import { request } from '../request/request';
import { checkStatus } from './operations';
import { first } from './silent';

/** Whether the server answers: a device counts as online also where its network leads nowhere. */
export const isHeard = async (timeout = first.timeout) =>
  (await request(checkStatus, {}, { ...first, timeout })).fate !== 'unknown';
