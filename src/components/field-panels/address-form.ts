/*
 * Builds an address out of fields that each give a value under a name of their own. Bindings tie
 * them together: the country decides how the postal code is typed and whether a county is asked
 * for, and the counties are looked up by street, city, state and zip code as these change.
 */
import { bindings, define, element } from '../../foundation/component';
import { City, Code, FieldRow, FieldSet, Text } from '../fields';
import { fastFind } from '../lookups';
import { isHome, postalCodeOf, Zip } from './postal-code';

/**
 * A field that isn't there reads like one without a value, as an empty text.
 */
const textOf = (input: { getValue(): unknown } | null) => (input?.getValue() ?? '') as string;

/**
 * The set has a name itself, so its values lie one level deeper than the others: `{ zipContainer:
 * { ZIP: '30318', PLUS_FOUR: '' } }`.
 */
class ZipContainer extends define(FieldSet, {
  type: 'tq_address_zip',
  settings: { name: 'zipContainer' },
  eConfig: {
    row: element(FieldRow),
    txtPostal: element(Zip, {
      name: 'ZIP',
      placeholder: 'Zip Code',
      errorName: 'Zip/Postal Code',
      required: true,
      flex: 2,
    }),
    txtPlusFour: element(Code, {
      name: 'PLUS_FOUR',
      placeholder: '+4 (Opt.)',
      inputFilter: /\d/,
      maxLength: 4,
      flex: 1,
    }),
  },
  eLayout: [{ name: 'row', children: ['txtPostal', 'txtPlusFour'] }],
}) {}

/** An address whose parts are values of a larger form, each by its name. */
export class AddressForm extends define(FieldSet, {
  type: 'tq_address_form',
  settings: { stateCodeType: 'valid_codes_us_state_codes', tqLoc: null as string | null },
  eConfig: {
    selCountry: element(fastFind.ValidCodes, {
      name: 'COUNTRY',
      store: { codeType: 'valid_codes_country_codes', sorters: [{ property: 'TQ_FIRST_SORT' }] },
      placeholder: 'Country',
      errorName: 'Country',
      required: true,
    }),
    txtAddressOne: element(Text, {
      name: 'ADDRESS_1',
      placeholder: 'Street Address',
      errorName: 'Address',
      required: true,
    }),
    txtAddressTwo: element(Text, { name: 'ADDRESS_2', placeholder: 'Street Address (Opt.)' }),
    txtAddressThree: element(Text, { name: 'ADDRESS_3', placeholder: 'Street Address (Opt.)' }),
    txtCity: element(City, { name: 'CITY', placeholder: 'City', errorName: 'city', required: true }),
    selState: element(fastFind.ValidCodes, {
      name: 'STATE',
      placeholder: 'State',
      errorName: 'State',
      required: true,
    }),
    zipContainer: element(ZipContainer),
    selCounty: element(fastFind.CountyGeocode, {
      name: 'COUNTY',
      placeholder: 'County',
      errorName: 'County',
      required: true,
    }),
  },
}) {
  static css = 'form';
  static bindings = bindings<AddressForm>({
    selState: { store: (me) => me.getStateCodeType() },
    zipContainer: { txtPostal: (me) => postalCodeOf(me.country) },
    selCounty: {
      // Elsewhere the field is gone and its `required` with it, so an address abroad is complete
      // without a county.
      when: (me) => isHome(me.country),
      addr: (me) => textOf(me.getTxtAddressOne()),
      city: (me) => textOf(me.getTxtCity()),
      state: (me) => textOf(me.getSelState()),
      // The set may be missing as well as the field in it; `??` makes null of both, which `textOf`
      // takes.
      zip: (me) => textOf(me.getZipContainer()?.getTxtPostal() ?? null),
      tqLoc: (me) => me.getTqLoc() || undefined,
    },
  });

  /** The country's code, also where the form keeps its name. */
  get country(): string {
    // Comes from the chosen record, so it stays empty until there is one, even if something is
    // typed in the field.
    return (this.getSelCountry()?.getSelection()?.get('CODE') as string | undefined) ?? '';
  }

  /**
   * An empty name counts as none.
   */
  applyStateCodeType(name: string) {
    return name || undefined;
  }
}
