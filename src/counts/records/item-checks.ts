/*
 * Builds the validators that the item record attaches to its fields, each with the message that is
 * shown when it fails. Most conditions look at the whole item beside the value and let lines pass
 * that weren't added by hand. The two number formats and the presence checks apply whatever the
 * type.
 */
import { check, format, presence } from '../../data/record';

/** What the checks of one field need to know of the others. */
interface Judged {
  readonly IS_MANUAL_ITEM: boolean;
  readonly IS_PI_BELTING: boolean;
  readonly Z_CODED: boolean;
}

/**
 * Belongs to the width and is inclusive: 144 passes, 150 doesn't.
 */
const widest = 144;
const longest = 2000;

/** The limits of what can be typed for a belt. */
export const beltLimits = { ACTUAL_ITEM_WIDTH: widest, ACTUAL_ITEM_LENGTH: longest };

/**
 * Conditions here describe what is wrong, while `check` takes what is right, hence the negation.
 */
const unless = (isWrong: (value: any, item: Judged) => boolean, message: string) =>
  check((value, item: Judged) => !isWrong(value, item), message);

const isManualBelt = (item: Judged) => item.IS_MANUAL_ITEM && item.IS_PI_BELTING;

/**
 * `!(size > 0)` also catches null, which `size <= 0` would let through as undefined does. An empty
 * size fails only the first check, 2001 as a length only the second.
 */
const beltSize = (name: string, most: number) => [
  unless(
    (size, item) => isManualBelt(item) && !(size > 0),
    `Manual belting items must have a non-zero ${name}.`,
  ),
  unless(
    (size, item) => isManualBelt(item) && size > most,
    `Belting items have a maximum ${name} of ${most}`,
  ),
];

/** What is asked of an item that somebody adds by hand, by field. */
export const itemChecks = {
  MFR_CTL_NO: [
    presence('MFR Control Number is required.'),
    format(/^\d{5}$/, 'The MFR Control Number is in the wrong format. It must consist of five digits.'),
  ],
  GROUP_SERIAL_NO: [
    presence('Group Serial is required.'),
    format(
      /^[A-Y]\d{5}$/i,
      'The Group Serial Number is in the wrong format. It must consist of a letter followed by five digits and must not be a Z-Coded item.',
    ),
  ],
  ITEM_NO: [format(/^(\d{8})?$/, 'The Item Number must be 8 digits long.')],
  ACTUAL_COUNT: [
    unless(
      (count, item) => item.IS_MANUAL_ITEM && !item.IS_PI_BELTING && !(count > 0),
      'Manual items must have a non-zero quantity.',
    ),
  ],
  DESCRIPTION: [
    unless(
      (description, item) => item.IS_MANUAL_ITEM && item.Z_CODED && !description,
      'Z-Coded manual items are not allowed.',
    ),
  ],
  LOT_NO: [unless((lot, item) => isManualBelt(item) && !lot, 'Manual belting items must have a Lot #.')],
  ACTUAL_ITEM_LENGTH: beltSize('length', longest),
  ACTUAL_ITEM_WIDTH: beltSize('width', widest),
};
