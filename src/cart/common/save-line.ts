import { unsavedWords } from '../../components/fields/pencil-text';
import { type NotePlace, saveInPlace } from '../../components/in-place';
import { order } from '../current';
import type { OrderLine } from '../staff/order/order-line';

/** Tells the server what was changed in a line of staff. A description that it refuses waits for the next try. */
export async function saveLine(line: OrderLine, place: NotePlace) {
  const { custComment } = line;
  const isDescribed = line.isModified('custComment');
  const outcome = await saveInPlace(line, line.displayName, place, (tell) =>
    order.updateCartItem(line, { tell }),
  );
  if (isDescribed) unsavedWords.set(line, outcome.success ? '' : custComment);
  return outcome;
}
