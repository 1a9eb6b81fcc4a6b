import { joinTexts } from '../data/common/join-texts';
import type { DataRecord } from '../data/record';
import { ERROR_BAD_SESSION } from '../data/request/error-codes';
import { notice } from '../data/request/notice';
import type { Operation, Values } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import { request, type RequestOptions } from '../data/request/request';
import { failureMessage } from '../data/request/service';
import { sessionLink } from '../data/request/session-link';
import { showFailure } from '../data/request/show-failure';
import { quiet } from '../data/session/silent';
import type { Store } from '../data/store';
import { areEqual } from '../foundation/values';
import { answered } from './answered';
import { beforeLookedUp } from './looked-up';
import { GivenUp } from './submit';

/**
 * How something is by now that is about to be saved. The person may have to sign in again for that; whoever leaves
 * instead saves nothing, and no answer comes. Whoever can't go on at the place where they were saves nothing either, but
 * can try again. It is part of saving: who goes back can't give it up by itself.
 */
export async function latest<Reply>(ask: (options: RequestOptions) => Promise<Outcome<Reply>>) {
  const { person, actsFor } = sessionLink();
  const outcome = await ask({ ...quiet, isRead: false });
  if (outcome.code !== ERROR_BAD_SESSION && sessionLink().actsFor === actsFor) return outcome;
  if (sessionLink().person === person) throw new GivenUp();
  return new Promise<never>(() => {});
}

/**
 * The same before something goes whole that others change, too: where it doesn't come, theirs would be lost unseen. So
 * nothing is saved then, and the person can try again.
 */
export async function latestOrGiveUp<Reply>(ask: (options: RequestOptions) => Promise<Outcome<Reply>>) {
  const outcome = await latest(ask);
  if (outcome.success) return outcome;
  // Nobody can save what has ended, however often they try.
  showFailure(outcome, { isRead: true, failureMessage, showServerError: true });
  throw new GivenUp();
}

/** What tells how a record is by now, and where its row is in the reply, unless that is the row. */
interface Origin {
  readonly operation: Operation;
  readonly params: Values;
  readonly rowOf?: (reply: any) => object | undefined;
}

/**
 * To be called before a record is sent as a whole: what others have saved since it was read stays, but for what was
 * changed here. Where its row is no longer there, the record goes as it is; otherwise it answers how others have it.
 */
export async function catchUp(edited: DataRecord, { operation, params, rowOf = (reply) => reply }: Origin) {
  const { data } = await latestOrGiveUp((options) => request(operation, params, options));
  const row = data && rowOf(data);
  return row ? takeTheirs(edited, row, params) : undefined;
}

/** The same with a row that has just been asked for by these parameters. */
export function takeTheirs(edited: DataRecord, row: object, params: Values) {
  const theirs = edited.kind.read(row);
  leaveLookedUp(edited, theirs);
  edited.mergeRow(row);
  takeEmptied(edited, theirs, params);
  joinLists(edited, row);
  return theirs;
}

/**
 * The server may leave out what somebody has emptied, such as a mail address or the second line of another address. Nor
 * need it say where something is, by which it was asked, or anything of an address.
 */
function takeEmptied(edited: DataRecord, theirs: DataRecord, params: Values) {
  const { fields, together } = edited.kind;
  const isTold = together.some((name) => theirs.get(name));
  const isOther = isTold && !together.some((name) => edited.isModified(name));
  const unsent = fields.filter(({ persist }) => persist === false).map(({ name }) => name);
  const place = new Set(Object.values(params));
  const emptied = Object.keys(edited.getData()).filter((name) => {
    const mayBe = together.includes(name) ? isOther : !unsent.includes(name) && !place.has(edited.get(name));
    return mayBe && (theirs.get(name) ?? '') === '';
  });
  edited.mergeData(Object.fromEntries(emptied.map((name) => [name, ''])), { dirty: false });
}

/** What was looked up for an address is no change of the person's: it goes where others have saved another address. */
function leaveLookedUp(edited: DataRecord, theirs: DataRecord) {
  const before = beforeLookedUp(edited);
  const { together, lookedUp = [] } = edited.kind;
  const isOther = (name: string) => !areEqual(theirs.get(name), edited.get(name));
  if (together.some((name) => !lookedUp.includes(name) && isOther(name)))
    edited.setAny(before, { dirty: false });
}

/** What records were called when they were last sent: nobody else has called them that, though it may have had no answer. */
const lastNames = new WeakMap<DataRecord, string>();

/**
 * To be called before somebody is deleted, or changed, with what tells people who it is, and with how to catch up. True,
 * after a word about it, where another one has taken the place: whom the person had in mind is gone already, also where
 * they have corrected the name.
 */
export async function isAnother(
  record: DataRecord,
  name: string,
  follow: () => Promise<DataRecord | undefined>,
) {
  const { together } = record.kind;
  const isChosen = together.includes(name) && together.some((each) => record.isModified(each));
  const mine: string = record.get(name);
  const before = record.isModified(name) ? (record.modified.get(name) as string) : mine;
  const theirs = await follow();
  const now: string = theirs ? theirs.get(name) : before;
  if (isChosen || !before || [before, mine, lastNames.get(record)].includes(now)) {
    lastNames.set(record, mine);
    return false;
  }
  record.setAny(name, now, { dirty: false });
  const message = `“${before}” was changed to “${now}” meanwhile. Please look at it before you go on.`;
  void notice.alert({ title: 'Changed Meanwhile', message });
  return true;
}

type Rows = readonly Values[];

/** The lists with which a record was sent last: their rows are nobody else's, though they may have had no answer. */
const sent = new WeakMap<DataRecord, Readonly<Record<string, Rows>>>();

/** A list goes whole: what others have added to it and taken from it since stays so beside what was changed here. */
function joinLists(edited: DataRecord, row: object) {
  const [mine, theirs] = [edited, edited.kind.read(row)].map((each) => each.getData(true) as Values);
  for (const { name, rowKey } of edited.kind.fields) {
    if (!rowKey || !edited.isModified(name) || !(name in row)) continue;
    const [begun, own, others] = [edited.modified.get(name), mine![name], theirs![name]] as Rows[];
    const isIn = (rows: Rows | undefined, row: Values) =>
      !!rows?.some((each) => each[rowKey] === row[rowKey]);
    const last = sent.get(edited)?.[name];
    // The server may lack it only because it was taken out here before.
    const isPutBack = (each: Values) => !!last && !isIn(last, each);
    const left = own!.filter((each) => !isIn(begun, each) || isIn(others, each) || isPutBack(each));
    const known = [...(begun ?? []), ...own!, ...(last ?? [])];
    const joined = [...left, ...others!.filter((each) => !isIn(known, each))];
    // Whatever people change after a failure, they change in what they see now.
    if (!areEqual(others, begun)) edited.set({ [name]: others }, { dirty: false });
    if (!areEqual(joined, edited.getData(true)[name])) edited.set({ [name]: joined });
    sent.set(edited, { ...sent.get(edited), [name]: joined });
  }
}

/**
 * What is to be sent in place of texts that were changed here, as others have written into them since. Lists that were
 * changed here take up what others have done to them.
 */
export async function joinedTexts(
  edited: DataRecord,
  names: readonly string[],
  { operation, params }: Origin,
): Promise<Readonly<Record<string, string>>> {
  const hasLists = edited.kind.fields.some((field) => field.rowKey && edited.isModified(field.name));
  if (!names.some((name) => edited.isModified(name)) && !hasLists) return {};
  const { data } = await latestOrGiveUp((options) => request(operation, params, options));
  joinLists(edited, data);
  return joinedWith(edited.kind.read(data), edited, names);
}

/** The same where it has just been read how others have it. */
export function joinedWith(theirs: DataRecord, edited: DataRecord, names: readonly string[]) {
  const joined = (name: string) =>
    joinTexts(edited, edited.modified.get(name) as string, edited.get(name), theirs.get(name), { name });
  const changed = names.filter((name) => edited.isModified(name));
  return Object.fromEntries(changed.map((name) => [name, joined(name)]));
}

/** The rows that lists have sent as new or as removed. */
const sentRows = new WeakMap<object, ReadonlySet<string>>();

/**
 * New rows that the server has by now, if only because its answer was lost, aren't sent to it once more. Those that were
 * taken out again since are removed there, and removed ones that were put back are new to it.
 */
export function settleKnown<Row extends DataRecord>(
  mine: Store<Row>,
  theirs: Store<Row>,
  keyOf: (row: Row) => string,
) {
  const known = new Map(theirs.allRows.map((row) => [keyOf(row), row]));
  for (const row of mine.changes.created) {
    const found = keyOf(row) && known.get(keyOf(row));
    if (!found) continue;
    row.setAny(found.getData(true));
    row.commit();
  }
  const left = new Set([...mine.allRows, ...mine.changes.removed].map(keyOf));
  const sentBefore = sentRows.get(mine) ?? new Set();
  for (const row of mine.allRows)
    if (sentBefore.has(keyOf(row)) && !known.has(keyOf(row))) row.phantom = true;
  const takenOut = theirs.allRows.filter((row) => sentBefore.has(keyOf(row)) && !left.has(keyOf(row)));
  mine.change(() => {
    mine.add(takenOut);
    mine.remove(takenOut);
  });
  const { created, removed } = mine.changes;
  sentRows.set(mine, new Set([...sentBefore, ...[...created, ...removed].map(keyOf).filter(Boolean)]));
}

/** The row of a list that has the same number. */
export const numbered =
  (SEQUENCE_NO: unknown) =>
  ({ rows }: { readonly rows?: readonly { readonly SEQUENCE_NO: unknown }[] | null }) =>
    rows?.find((row) => String(row.SEQUENCE_NO) === String(SEQUENCE_NO));

/**
 * To be called before a contact is changed or deleted, with the list in which they stand: somebody may have left, and a
 * colleague has written their successor in their place.
 */
export const isSomebodyElse = (contact: DataRecord, operation: Operation, params: Values) =>
  isAnother(contact, 'CONTACT_NAME', () =>
    catchUp(contact, { operation, params, rowOf: numbered(contact.get('SEQUENCE_NO')) }),
  );

const closedSince = {
  title: 'Activity Closed',
  message: 'This activity has been closed meanwhile. Do you want to open it again?',
};

/** Lists show what is still to be done: nobody would find there what is planned in an activity that a colleague has closed. */
export async function followClosed<Activity extends DataRecord & { STATUS_CD: string }>(
  activity: Activity,
  theirs: Activity,
  closed: string,
) {
  const { STATUS_CD } = activity;
  if (STATUS_CD === closed || activity.isModified('STATUS_CD') || theirs.STATUS_CD !== closed) return;
  activity.setAny('STATUS_CD', closed, { dirty: false });
  if (await answered(notice.confirm(closedSince))) activity.STATUS_CD = STATUS_CD;
}
