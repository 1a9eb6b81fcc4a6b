/*
 * Models a postal address and decides whether two of them are the same for delivery. Values are
 * tidied as they enter the record, and the country's code follows from its name unless a code is
 * given. The comparison then works on these tidied fields, passing over capitals in texts and
 * punctuation in phone and fax numbers.
 */
import { digitsOf, toProperCase } from '../../foundation/text';
import { any, boolean, each, record, text } from '../record';

/**
 * The keys are in capitals because the lookup turns the name into capitals first.
 */
const countryCodes: Readonly<Record<string, string>> = {
  'UNITED STATES': 'US',
  CANADA: 'CA',
  MEXICO: 'MX',
  AUSTRALIA: 'AU',
};

/**
 * A field that is neither listed here nor compared by its digits, such as NAME, may differ between
 * two equal addresses.
 */
const sameTexts = [
  'CONTACT_NAME',
  'CITY',
  'COUNTRY',
  'COUNTY',
  'LINE_1',
  'LINE_2',
  'LINE_3',
  'POSTAL_CODE',
  'POSTAL_PLUS_FOUR',
  'PHONE_EXT',
] as const;

export class Address extends record('address', {
  id: any<unknown>({ persist: false }),
  ADDRESS_ID: text({ allowNull: true }),
  CAN_DELETE: boolean({ default: true }),
  CAN_EDIT: boolean({ default: true }),
  // Before its code, which follows from it: both may come at once.
  COUNTRY_NAME: text({ default: 'United States', convert: toProperCase }),
  COUNTRY: text({
    depends: ['COUNTRY_NAME'],
    // A given code wins; otherwise "Canada" is looked up as CANADA and gives CA, and a name
    // outside the table gives an empty text.
    convert: (code, address) => code || (countryCodes[address.COUNTRY_NAME.toUpperCase()] ?? ''),
  }),
  ...each(text(), ['CITY', 'CONTACT_NAME', 'COUNTY', 'FAX', 'LINE_1', 'LINE_2', 'LINE_3', 'NAME']),
  ...each(text(), ['PHONE', 'PHONE_EXT', 'POSTAL_CODE', 'POSTAL_PLUS_FOUR', 'STATE']),
  ...each(text({ convert: toProperCase }), ['COUNTY_NAME', 'STATE_NAME']),
  IS_DEFAULT: boolean(),
  SELECTED: boolean({ persist: false }),
}) {
  /** Whether mail to both arrives at the same place and person. */
  isSameAddress(other: unknown) {
    // The class is checked first, since the comparisons after it read the other address's fields.
    return (
      other instanceof Address &&
      sameTexts.every((name) => this[name].toUpperCase() === other[name].toUpperCase()) &&
      digitsOf(this.PHONE) === digitsOf(other.PHONE) &&
      digitsOf(this.FAX) === digitsOf(other.FAX)
    );
  }
}
