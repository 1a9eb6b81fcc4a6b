import { notice, type Message } from '../data/request/notice';
import { isHeard } from '../data/session/is-heard';

/** The server may take ten minutes over a count: where nothing answers, people are told so instead. */
export async function isHeardOr(otherwise: Message): Promise<boolean> {
  const isAlive = await isHeard();
  if (!isAlive) void notice.alert(otherwise);
  return isAlive;
}
