import { Address } from '../../data/common/address';
import { bindings, define, element } from '../../foundation/component';
import { Code, FieldRow, inputsOf } from '../fields';

/** The countries of the company's own branches, with their states. */
export const stateLists: Readonly<Record<string, string>> = {
  US: 'valid_codes_us_state_codes',
  MX: 'valid_codes_mx_state_codes',
  CA: 'valid_codes_ca_prov_codes',
};

/** All countries whose states are known. */
export const allStateLists: typeof stateLists = { ...stateLists, AU: 'valid_codes_au_state_codes' };

export const isHome = (country: string) => !country || country === 'US';

/** How a postal code is typed in a country. */
export const postalCodeOf = (country: string) =>
  isHome(country) ? { inputFilter: /\d/, maxLength: 5 } : { inputFilter: /[\dA-Za-z -]/, maxLength: 10 };

/** A zip code that is copied with the four digits behind it comes without them, as if it had been typed. */
export class Zip extends define(Code, { type: 'tq_zip' }) {
  protected override copied(text: string) {
    return super.copied(text).replace(/^(\d{5})\D?\d{4}$/, '$1');
  }
}

const address = inputsOf(Address);
const rules = (me: PostalCode) => postalCodeOf(me.getValue().COUNTRY);

export class PostalCode extends define(address.Form, {
  type: 'field_panel_postal_code',
  eConfig: {
    row: element(FieldRow),
    txtPostalCode: address(Zip, 'POSTAL_CODE', {
      placeholder: 'Zip',
      errorName: 'Zip Code',
      autocomplete: 'postal-code',
      flex: 3,
    }),
    txtPlusFour: address(Code, 'POSTAL_PLUS_FOUR', {
      placeholder: '+4 (Opt)',
      errorName: '+4',
      // No browser knows this one: with "off" they put the beginning of the zip there.
      autocomplete: 'none' as string as AutoFill,
      inputFilter: /\d/,
      maxLength: 4,
      flex: 2,
    }),
  },
  eLayout: [{ name: 'row', children: ['txtPostalCode', 'txtPlusFour'] }],
}) {
  static bindings = bindings<PostalCode>({
    txtPostalCode: {
      inputFilter: (me) => rules(me).inputFilter,
      maxLength: (me) => rules(me).maxLength,
    },
  });

  protected override ready() {
    super.ready();
    this.emptyWithout(({ POSTAL_CODE }) => POSTAL_CODE, ['POSTAL_PLUS_FOUR']);
  }
}
