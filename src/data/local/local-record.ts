import { device, type Device } from '../../device/device';
import { integer, record } from '../record';

interface Numbers {
  last: number;
  /** Records that were numbered before the table has told its highest number; null from then on. */
  early: { id: unknown; set(name: string, value: unknown): unknown }[] | null;
}

const numbers = new WeakMap<Device, Map<string, Numbers>>();

function numbersOf(type: string) {
  const all = numbers.get(device) ?? new Map<string, Numbers>();
  numbers.set(device, all);
  const found = all.get(type) ?? { last: 0, early: [] };
  all.set(type, found);
  return found;
}

/** New records of the type are numbered above those that are stored; those that were made earlier get new numbers. */
export function numberAbove(type: string, highest: number) {
  const found = numbersOf(type);
  const early = found.early ?? [];
  found.early = null;
  found.last = Math.max(found.last, highest);
  for (const each of early) if (Number(each.id) <= highest) each.set('id', ++found.last);
}

/** Those whose number the table hasn't given. */
const numberedHere = new WeakSet<object>();

/** Base of records that are kept in the local database and numbered there. */
export class LocalRecord extends record('local record', {
  id: integer({ allowNull: true, fieldOption: 'PRIMARY KEY AUTOINCREMENT' }),
}) {
  constructor(data: { readonly id?: unknown } = {}, isReply = false) {
    const found = numbersOf(new.target.type);
    const isNumbered = data.id == null;
    super(isNumbered ? { ...data, id: ++found.last } : data, isReply);
    if (isNumbered) numberedHere.add(this);
    if (isNumbered && device.isNative) found.early?.push(this);
  }

  /** Another record may have the number in the table. */
  protected override knownId() {
    return this.phantom && numberedHere.has(this) ? null : super.knownId();
  }
}
