import { isValidDate } from '../../foundation/values';
import type { HttpReply } from './transport';

/** When something was answered by the server's clock; where it doesn't tell, by the device's, which may be days off. */
export function answeredAt(response: HttpReply | null, here: Date): Date {
  const told = new Date(response?.headers.get('date') ?? '');
  return isValidDate(told) ? told : here;
}
