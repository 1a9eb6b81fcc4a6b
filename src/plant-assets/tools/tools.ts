/*
 * Builds the tools shown for a record, with marks and conditions given as callbacks rather than
 * worked out when the list is built. toolsOf puts together links to lists of other records, links
 * to pages about the record itself and, for a machine, the button that assigns an asset.
 */
import { checked, type Tool } from '../../components/tools/tools';
import { formatCount } from '../../foundation/number';
import { mayChange, maySee } from '../access';
import { addressOf, addressOfList } from '../addresses';
import { wordForAll, type KindName } from '../kinds';
import { isFileOf, kindsIn, recordsIn } from '../place';
import { Asset } from '../records/asset';
import type { PlantRecord } from '../records/fields';
import { Machine } from '../records/machine';
import { assignAsset } from './assign-asset';

/**
 * An empty list gives the number 0 instead of a text, so a mark with nothing to count stays falsy.
 * Three records give formatCount(3).
 */
const howMany = ({ length }: readonly PlantRecord[]) => length && formatCount(length);

/** Leads to the records of a kind in a place. */
const list = (place: PlantRecord, name: KindName): Tool<PlantRecord> => ({
  text: wordForAll(place.within!.site, name),
  mark: () => howMany(recordsIn(place, name)),
  when: () => maySee(name),
  route: () => addressOfList(place, name),
});

/** Leads to a page about the record itself. */
const page = (text: string, name: string, mark?: Tool<PlantRecord>['mark']): Tool<PlantRecord> => ({
  text,
  mark,
  route: (record) => addressOf(record, name),
});

const count = (name: KindName) => (record: PlantRecord) => howMany(recordsIn(record, name));

/**
 * These hold no record of their own. It is handed to mark and route later, so one set serves all
 * calls of toolsOf.
 */
const location = page('Location', 'location');
const documents = [
  page('Notebook', 'notes', (record) => recordsIn(record, 'notebooks').length > 0 && checked()),
  page('Attachments', 'attach', (record) =>
    howMany(recordsIn(record, 'attachments').filter(isFileOf(record))),
  ),
];

/** What stands in a record or belongs to it, with how much there is. */
export function toolsOf(record: PlantRecord): Tool<PlantRecord>[] {
  const lists = kindsIn(record).map((name) => list(record, name));
  if (record instanceof Machine)
    return [
      location,
      page('Components', 'components', count('machineComponents')),
      ...lists,
      ...documents,
      { text: 'Assign Asset', when: () => mayChange('assets'), page: () => (assignAsset(record), null) },
    ];
  // The lists worked out above are left out for an asset.
  if (record instanceof Asset)
    return [
      location,
      page('Tag', 'tag', () => record.TAG_TYPE),
      page('Attributes', 'attributes', count('assetAttributes')),
      ...documents,
    ];
  return [...lists, ...documents];
}
