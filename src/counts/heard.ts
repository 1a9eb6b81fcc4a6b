import { notice, type Message } from '../data/request/notice';
import { request } from '../data/request/request';
import { checkStatus } from '../data/session/operations';
import { first } from '../data/session/silent';

/**
 * The server may take ten minutes over a count. Nobody waits so long where a storeroom's network leads nowhere, which the
 * device doesn't notice: they are told at once.
 */
export async function isHeard(otherwise: Message): Promise<boolean> {
  const { fate } = await request(checkStatus, {}, first);
  if (fate === 'unknown') void notice.alert(otherwise);
  return fate !== 'unknown';
}
