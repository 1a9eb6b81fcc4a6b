import { changesOf, type DataRecord } from '../data/record';
import { ERROR_BAD_SESSION } from '../data/request/error-codes';
import { signIn } from '../data/session/current';
import { notice, plainText, type Message } from '../data/request/notice';
import { type Component, define, Display, html, nothing } from '../foundation/component';
import { icon } from '../foundation/controls';
import { Reads } from '../foundation/reactive';
import { areEqual } from '../foundation/values';
import type { Field } from './fields/field';
import './in-place.css';

interface Note {
  readonly text: string;
  readonly isWrong: boolean;
}

const notes = new WeakMap<object, Note>();
const reads = new Reads();

const put = (subject: object, note: Note | null) => {
  if (note) notes.set(subject, note);
  else notes.delete(subject);
  reads.changed('notes');
};

/** How it went with what was saved of a record last, or why it couldn't be. */
export function noteOf(subject: object): Note | null {
  reads.read('notes');
  return notes.get(subject) ?? null;
}

/** Whoever changes it once more has read it. */
export const forgetNote = (subject: object) => notes.has(subject) && put(subject, null);

/** Who had to sign in again can't go on at the same location: nothing else tells of what waited for that. */
const dropped = { text: 'This was not saved. Please try again.', isWrong: true };

/** Whether somewhere still stands why what was typed didn't stay. */
export const isAnyRefused = () => !!document.querySelector('.in-place .error');

/** How often a record is being saved at the moment, and what was changed in it when that began last. */
const underway = new WeakMap<DataRecord, number>();
const sent = new WeakMap<DataRecord, string>();

/** Why an earlier change wasn't saved, where the next one was on its way already and took the place of that note. */
const unread = new WeakMap<DataRecord, Note>();

/** Whether what was changed stands there still, and wasn't taken back with the change before. */
const holds = (record: DataRecord, changes: object) => {
  const now = record.getData({ stripData: true });
  return Object.entries(changes).every(([name, value]) => areEqual(now[name], value));
};

const changedIn = (record: DataRecord) => JSON.stringify(changesOf(record));

/**
 * Whether whoever leaves a field of a record has changed anything. While the record is being saved, that is whatever
 * differs from what was sent, also where it is what stood there before.
 */
export const hasNews = (record: DataRecord) =>
  underway.get(record) ? changedIn(record) !== sent.get(record) : record.isDirty;

/** So long it stands there that all is well. */
const shown = 4000;

/** So long after their tap people may still see the page that they leave. */
const leaving = 2000;

/** Where a note stands: a page, or a row, which shows another record once its own has left the view. */
export type NotePlace = Component & { getRecord?(): object | null };

/** Tells whoever has gone on to another page or further down a long list, or was on the way there when the note came. */
function tellWhoeverLeft(subject: object, place: NotePlace, message: Message, isUnread: () => boolean) {
  const isThere = () => place.isShown && (place.getRecord?.() ?? subject) === subject;
  if (!isThere()) return void notice.alert(message);
  const watching = new IntersectionObserver((seen) => {
    if (seen.at(-1)!.isIntersecting && isThere()) return;
    watching.disconnect();
    if (isUnread()) void notice.alert(message);
  });
  watching.observe(place.el);
  setTimeout(() => watching.disconnect(), leaving);
}

/** Says at the record's own place why what was typed doesn't stay, and in a message to whoever leaves the page with that tap. */
export function sayInPlace(subject: object, text: string, page: Component, name: string) {
  const note = { text, isWrong: true };
  put(subject, note);
  const message = { title: 'Error', message: `${name}: ${text}` };
  tellWhoeverLeft(subject, page, message, () => notes.get(subject) === note);
}

/**
 * Saves what was changed in a record because its field has been left. The person is typing or tapping somewhere else by
 * then: nothing covers the page, and how it went stands at the record's place. `send` hands on who tells of it. Whoever
 * has gone on to another page, or further down the list, reads there what has failed, by its name.
 */
export async function saveInPlace<Done extends { readonly success: boolean; readonly code?: number | null }>(
  subject: DataRecord,
  name: string,
  place: NotePlace,
  send: (tell: (message: Message) => void) => Promise<Done>,
): Promise<Done> {
  const saving = { text: 'Saving…', isWrong: false };
  put(subject, saving);
  let said: Message | null = null;
  const changes = changesOf(subject);
  sent.set(subject, changedIn(subject));
  underway.set(subject, (underway.get(subject) ?? 0) + 1);
  const sending = send((message) => (said = message)).finally(() =>
    underway.set(subject, underway.get(subject)! - 1),
  );
  signIn.stayFor(sending);
  const outcome = await sending;
  // Whoever only comes by there again has typed nothing since.
  if (!subject.isDirty) sent.set(subject, changedIn(subject));
  const told = said as Message | null;
  const note = told && { text: plainText(told.message), isWrong: !outcome.success };
  if (note?.isWrong) {
    const message = { ...told!, message: `${name}: ${note.text}` };
    tellWhoeverLeft(subject, place, message, () => notes.get(subject) === note);
  }
  const now = notes.get(subject);
  // A later save has its own. Whoever has typed since, perhaps the same once more, still reads that it failed.
  if (now !== saving && (now || outcome.success)) {
    if (note?.isWrong) unread.set(subject, note);
    return outcome;
  }
  const isDropped = !said && outcome.code === ERROR_BAD_SESSION;
  const earlier = outcome.success && !holds(subject, changes) ? unread.get(subject) : null;
  unread.delete(subject);
  put(subject, isDropped ? dropped : (earlier ?? note));
  if (outcome.success) setTimeout(() => notes.get(subject) === note && put(subject, null), shown);
  return outcome;
}

/**
 * A message takes the keyboard, which saves what was typed, and gives it back. Where that was refused, the quantity before
 * has come back: what is typed now takes its place, and doesn't join it.
 */
export function replaceRefused({ control }: Field) {
  let left: string | null = null;
  control.addEventListener('blur', () => void (left = control.value));
  // Whoever taps the field has seen what stands there.
  control.addEventListener('pointerdown', () => void (left = null));
  control.addEventListener('focus', () => void (left !== null && control.value !== left && control.select()));
}

/** Stands over the free end of its place, so that nothing moves away under a finger. */
export class InPlaceNote extends define(Display, { type: 'in_place_note' }) {
  static css = 'in-place';

  protected override ready() {
    super.ready();
    this.el.role = 'status';
  }

  override template(subject: object | null) {
    const note = subject && noteOf(subject);
    if (!note) return nothing;
    return html`<span class=${note.isWrong ? 'error' : 'soft'}
      >${note.isWrong ? icon('exclamation-circle') : nothing}${note.text}</span
    >`;
  }
}
