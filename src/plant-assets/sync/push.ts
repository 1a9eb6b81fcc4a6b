import type { RecordClass } from '../../data/record';
import { notice } from '../../data/request/notice';
import { request, type RequestOptions } from '../../data/request/request';
import { showFailure } from '../../data/request/show-failure';
import { isHeard } from '../../data/session/is-heard';
import { checkStatus } from '../../data/session/operations';
import { first } from '../../data/session/silent';
import { device } from '../../device/device';
import { mayChange } from '../access';
import { dashed } from '../../foundation/text';
import { kindOf, kinds } from '../kinds';
import { siteProfile, type Answer } from '../operations';
import { titleIn } from '../place';
import type { PlantSite } from '../plant-site';
import { AssetHistory } from '../records/asset-history';
import { Attachment } from '../records/attachment';
import type { PlantRecord } from '../records/fields';
import { afterAcceptance, afterRefusal, afterSending, type Change, type Entry } from './change-log';
import { failureTexts } from './failure-texts';
import { isFromHere, sendFile } from './files';
import { beginAgain, isBegunAlike } from './merge';
import { sameIn, sharedFields, valuesIn, valuesOf } from './values';

const isUpload = (record: PlantRecord, { action }: Change) =>
  record instanceof Attachment && action === 'create';

const letters = { create: 'C', update: 'U', delete: 'D' } as const;

function sentOf(record: PlantRecord, { action, before }: Change): object {
  const { sendsChangesOnly, body, model } = kinds[kindOf(record)];
  const all = Object.entries(record.formatFor(letters[action]));
  const isSent = (name: string) => name in before || name === model.idProperty;
  const fields = Object.fromEntries(
    sendsChangesOnly && action === 'update' ? all.filter(([name]) => isSent(name)) : all,
  );
  return body ? body(fields, record as never) : fields;
}

/**
 * A deleted file whose upload wasn't answered: the server may have none, or a colleague's of that name. Null where that
 * can't be told.
 */
async function hasNeverArrived(site: PlantSite, record: PlantRecord) {
  const change = site.changeOf(record);
  if (!(record instanceof Attachment) || change?.action !== 'delete') return false;
  if (!record.FILE_NAME) return true;
  const isOwn = await isFromHere(record, change.sent);
  return isOwn === null ? null : !isOwn;
}

/** The action as the server is sent it; a creation that may have arrived goes out as it was. */
function entryOf(record: PlantRecord, change: Change): Entry {
  const { action, creation } = change;
  // The server knows a part or a row of history that comes twice only if nothing in it differs.
  if (creation) return creation;
  // Of what is new the server's own clock tells when it was changed: a device's may be wrong.
  const timestamp = Date.now() - change.timestamp < 60_000 ? 0 : change.timestamp;
  return { type: kindOf(record), action, timestamp, data: sentOf(record, change) };
}

/**
 * Whoever is named by a record that is sent is sent before it, if the server doesn't know it yet; the history of an asset
 * comes behind it.
 */
function withNamed(site: PlantSite, records: readonly PlantRecord[]): PlantRecord[] {
  const all = new Set<PlantRecord>();
  const entered = new Set<PlantRecord>();
  const enter = (record: PlantRecord) => {
    if (entered.has(record)) return;
    entered.add(record);
    for (const [field, kind] of Object.entries(kinds[kindOf(record)].names ?? {})) {
      const name = typeof kind === 'function' ? kind(record) : kind;
      const named = name && site.find(name, String(record.get(field) ?? ''));
      if (named && site.changeOf(named)?.action === 'create') enter(named);
    }
    all.add(record);
  };
  records.forEach(enter);
  for (const row of site.list('assetHistory').allRows) {
    const asset = site.ownerOf(row);
    if (asset && entered.has(asset)) all.add(row);
  }
  return [...all];
}

/** A creation that may have arrived waits for somebody who may create it: to others a refusal tells nothing. */
const isForOthers = (site: PlantSite, record: PlantRecord) =>
  !!site.changeOf(record)?.creation && !mayChange(kindOf(site.ownerOf(record) ?? record));

/** Nobody has to decide first about it, or about what its history tells, and what it belongs to isn't about to go. */
function mayGo(site: PlantSite, record: PlantRecord) {
  const owner = site.ownerOf(record);
  const decided = record instanceof AssetHistory && owner ? owner : record;
  return (
    !isForOthers(site, record) &&
    !owner?.DELETED &&
    site.conflictsOf(decided).every(({ RESOLVED }) => RESOLVED)
  );
}

/** Takes over what the server has made of a record; what was changed since it was sent waits for the next time. */
function accept(site: PlantSite, record: PlantRecord, entry: Entry, answer: Answer | null) {
  site.unanswered.delete(record.id as string);
  if (entry.action === 'delete') return void site.remove(record);
  const model: RecordClass<any> = kinds[kindOf(record)].model;
  const same = sameIn(model);
  const change = site.changeOf(record)!;
  const now = (name: string) => record.get(name) as unknown;
  // What the server fills in below is nothing to tell it.
  const left = afterAcceptance(change, { now, at: Date.now() }, same);
  if (record instanceof AssetHistory) return acceptHistory(site, record, left);
  site.setChange(record, left);
  if (entry.action !== 'create' || typeof answer !== 'object' || !answer) return;
  const read = model.read(answer);
  const sent = change.sent.at(-1) ?? {};
  const values = Object.entries(valuesIn(answer, read)).filter(([name]) => same(name, sent[name], now(name)));
  const double = site.find(kindOf(record), read.id as string) as PlantRecord | null;
  if (double && double !== record) site.list(kindOf(record)).remove(double as never);
  const isNumbered = model.idProperty in answer;
  record.set({ ...Object.fromEntries(values), ...(isNumbered && { [model.idProperty]: read.id }) });
}

/** The server keeps the history; here stands only what it hasn't been told, each time as something new. */
function acceptHistory(site: PlantSite, row: AssetHistory, left: Change | null) {
  if (!left) return void site.remove(row);
  row.set({ BEFORE_VALUE: left.before.AFTER_VALUE });
  site.setChange(row, { ...left, action: 'create' });
}

/** False when the server has refused it. */
function take(
  site: PlantSite,
  record: PlantRecord,
  entry: Entry,
  answer: Answer | null | undefined,
): boolean {
  if (answer === undefined) return false;
  if (answer?.success === false) {
    const left = afterRefusal(site.changeOf(record)!);
    if (left) site.setChange(record, left);
    else site.forget(record);
    // The server may never have had what was deleted.
    beginAgain(site, record);
    return !left;
  }
  accept(site, record, entry, answer);
  return true;
}

/** Milliseconds that the server may take over each of many changes: after a week without a connection there are hundreds. */
const EACH = 500;

async function sendActions(
  site: PlantSite,
  records: readonly PlantRecord[],
  isRepeated: boolean,
  options: RequestOptions = {},
) {
  const entries = records.map((record) => entryOf(record, site.changeOf(record)!));
  const conflicts = isRepeated
    ? []
    : site.conflicts.allRows.filter((each) => {
        const record = site.recordOf(each);
        return each.RESOLVED && (!record || records.includes(record) || !site.changeOf(record));
      });
  site.change(() => {
    for (const [index, record] of records.entries()) {
      const change = site.changeOf(record)!;
      const names =
        change.action === 'create'
          ? sharedFields(record.kind as never).map(({ name }) => name)
          : [...Object.keys(change.before), ...(change.action === 'delete' ? ['DELETED'] : [])];
      site.setChange(record, afterSending(change, entries[index]!, valuesOf(record, names)));
    }
  });
  await site.store();
  const params = {
    ACTIONS: JSON.stringify(entries),
    CONFLICTS: JSON.stringify(conflicts.map((each) => each.formatFor('C'))),
  };
  const timeout = Math.max(30_000, entries.length * EACH);
  // Whoever gives up waiting doesn't know what has arrived: only its answer ends it.
  const asked = { ...failureTexts(), ...options, signal: undefined, timeout };
  const { success, data } = await siteProfile.updateSite(params, asked);
  if (!success) return { success, refused: [] };
  const answers = Array.isArray(data.ACTIONS) ? data.ACTIONS : [];
  const refused = site.change(() =>
    records.flatMap((record, index) => {
      const [entry, answer] = [entries[index]!, answers[index]];
      return take(site, record, entry, answer) ? [] : [dashed(titleIn(site, record), answer?.message ?? '')];
    }),
  );
  site.conflicts.remove(conflicts);
  await site.store();
  return { success, refused };
}

/** Says also which changes the server has refused, and why: nobody would find them. */
async function tell(failed: number, total: number, refused: readonly string[]) {
  const message = device.isNative
    ? `There was an error when trying to upload ${failed} of ${total} changes to the server. The changes have been saved locally and you may try uploading them again at a later time.`
    : `${failed} of ${total} changes were not successfully saved`;
  void notice.alert({ title: 'Error', message: [message, ...refused].join('\n') });
}

/**
 * Sends what the server doesn't know of these records, then the files that were attached to them. Each answer counts
 * for itself: what was refused waits. Answers whether all of it has arrived; the person has been told what hasn't.
 */
export async function push(site: PlantSite, given: readonly PlantRecord[]): Promise<boolean> {
  const known: PlantRecord[] = [];
  for (const each of given) {
    const isUnheardOf = await hasNeverArrived(site, each);
    if (isUnheardOf) site.forget(each);
    // It waits: what is deleted there might be a colleague's.
    if (isUnheardOf !== null) known.push(each);
  }
  const unclear = given.length - known.length;
  const records = withNamed(site, known).filter((record) => site.changeOf(record) && mayGo(site, record));
  const uploads = records.filter((record) => isUpload(record, site.changeOf(record)!)) as Attachment[];
  const actions = records.filter((record) => !uploads.includes(record as Attachment));
  const { success, refused } = await sendActions(site, actions, false);
  if (!success) return false;
  let failed = refused.length + unclear;
  for (const [at, each] of uploads.entries()) {
    if ((await sendFile(site, each)) === 'sent') continue;
    // Nobody waits for one file after the other while the line is dead.
    const isUnheard = !!site.changeOf(each)?.sent.length;
    const isOver = isUnheard && !(await isHeard(3000));
    failed += isOver ? uploads.length - at : 1;
    if (isOver) break;
  }
  if (failed) await tell(failed, records.length + unclear, refused);
  return !failed;
}

/**
 * Repeats the creations of which nobody knows whether they arrived; false when that is still so. What is known by what it
 * says is compared with what the server has instead: a colleague may have begun the same since.
 */
export async function settle(site: PlantSite, options: RequestOptions): Promise<boolean> {
  const open = site.waiting.filter(
    (record) => site.changeOf(record)?.creation && !isForOthers(site, record) && !isBegunAlike(site, record),
  );
  if (!open.length) return true;
  // They may take minutes: where nobody answers at all, people don't wait for that.
  const { mask, signal, timeout } = options;
  const heard = await request(checkStatus, {}, { ...first, mask, signal, timeout });
  if (heard.fate === 'unknown') {
    showFailure(heard, { isRead: true, ...options });
    return false;
  }
  const { success } = await sendActions(site, open, true, options);
  return success && !open.some((record) => site.changeOf(record)?.creation);
}
