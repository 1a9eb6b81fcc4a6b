import { submit } from '../../components/submit';
import type { Component } from '../../foundation/component';
import { kindOf, wordFor } from '../kinds';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';

const lowerWord = (word: string) => (word === 'BOM Component' ? 'BOM component' : word.toLowerCase());

/** Asks first; a page about the record is left when it is gone. */
export function deleteRecord(record: PlantRecord, leave?: Component) {
  const kind = kindOf(record);
  const word = wordFor(record.within!.site, kind);
  const lower = lowerWord(word);
  // What comes from colleagues while people are asked isn't what they delete.
  const seen = Object.assign(record.deepClone(), { within: record.within });
  const asked = leave ? `wish to delete this ${lower}?` : `want to delete the ${lower}?`;
  return submit({
    confirm: { title: `Delete ${word}`, message: `Are you sure you ${asked}` },
    send: () => QEL.saveSiteEntity(seen, 'delete'),
    done: `The ${kind === 'assetAttributes' ? 'attribute' : lower} was successfully deleted.`,
    leave,
  });
}
