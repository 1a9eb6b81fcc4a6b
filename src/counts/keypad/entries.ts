import type { EntryField } from '../records/item';
import { beltLimits } from '../records/item-checks';
import type { Limits } from './typing';

/** A figure that is typed into an item. */
export interface Entry extends Limits {
  readonly field: EntryField;
  /** Its name, where there are several. */
  readonly label?: string;
}

export interface KeypadEntries {
  readonly entries: readonly Entry[];
  /** The key beside the zero. */
  readonly sign: '+' | '.';
  /** What follows from the entries, for reading. */
  readonly result?: { readonly field: EntryField; readonly label: string };
  /** "Next" and "Prev" go to the other figure of the same item. */
  readonly staysAtItem?: boolean;
}

/** The pieces, in parts that are added up. */
export const pieces: KeypadEntries = { entries: [{ field: 'ACTUAL_COUNT' }], sign: '+' };

/** A belt's size, from which its area follows. */
export const beltSize: KeypadEntries = {
  entries: [
    { field: 'ACTUAL_ITEM_WIDTH', label: 'Width', most: beltLimits.ACTUAL_ITEM_WIDTH, decimals: 2 },
    { field: 'ACTUAL_ITEM_LENGTH', label: 'Length', most: beltLimits.ACTUAL_ITEM_LENGTH, decimals: 2 },
  ],
  sign: '.',
  result: { field: 'ACTUAL_COUNT', label: 'Quantity' },
};

/** What has come and gone, and isn't booked yet. */
export const unprocessed: KeypadEntries = {
  entries: [
    { field: 'UNPROCESSED_RECEIPT_QTY', label: 'Receipt' },
    { field: 'UNPROCESSED_USAGE_QTY', label: 'Usage' },
  ],
  sign: '+',
  staysAtItem: true,
};
