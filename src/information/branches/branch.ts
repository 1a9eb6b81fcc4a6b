/*
 * Describes a branch as the server tells it and provides the store that searches for branches.
 * Nested manager fields are made flat and the raw hours become a week. Searches pass through a
 * source that may ask the server twice.
 */
import { any, each, number, record, SharedRecords, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { session } from '../../data/session/current';
import { store } from '../../data/store';
import type { Source } from '../../data/store/source';
import { cityLine } from '../../components/displays/contact';
import { branches } from '../operations';
import { weekOf, type DayHours } from './hours';

/** A branch as anybody finds it. */
export class Branch extends record(
  'located branch',
  {
    ...each(text(), [
      'branchID',
      'branchName',
      'shipToName',
      'address',
      'city',
      'state',
      'zip',
      'postalCode',
      'country',
      'phone',
      'fax',
      'email',
    ]),
    latitude: number({ allowNull: true }),
    longitude: number({ allowNull: true }),
    managerName: text({ mapping: 'branchManager.branchManagerName' }),
    managerPhoto: text({ mapping: 'branchManager.branchManagerPhoto' }),
    managerEmail: text({ mapping: 'branchManager.branchManagerEmail' }),
    /** From Sunday to Saturday. */
    hours: any<readonly DayHours[]>({ mapping: ({ hours }) => weekOf(hours) }),
  },
  { idProperty: 'branchID' },
) {
  get cityLine() {
    return cityLine(this.city, this.state, this.zip || this.postalCode);
  }

  get point() {
    const { latitude, longitude } = this;
    // Both coordinates are needed; null or 0 in either means that there is no position.
    return latitude && longitude ? { latitude, longitude } : null;
  }
}

const source = serverSource(branches);

/** Postal codes of Mexico look like those of the United States, which come first. */
const alsoInMexico: Source = {
  ...source,
  async load(asked) {
    const found = await source.load(asked);
    const { corpCode, postalCode } = asked.params;
    const isCode = typeof postalCode === 'string' && /^\d{5}$/.test(postalCode);
    const mayBeMexican = isCode && corpCode === '1' && session.env !== 'BRELDA';
    // Only a successful answer without rows leads to a second search; a failure is handed back as
    // it is.
    if (!found.success || found.rows.length || !mayBeMexican) return found;
    // For example, 64000 with corpCode '1' and no rows is asked again with '3'. The request is
    // copied, so the caller's own parameters keep '1'.
    return source.load({ ...asked, params: { ...asked.params, corpCode: '3' } });
  },
};

/** A branch that is open follows the list that has found it. */
const shared = new SharedRecords();

export const Branches = store({ model: Branch, source: alsoInMexico, shared });
