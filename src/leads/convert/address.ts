/*
 * Builds the billing and shipping address forms for converting a lead; the second inherits from
 * the first and works on fields with another prefix. The selected country steers the rest: its
 * code picks the list of states, the postal code's input filter and whether a county is asked for.
 * Edits go through followEdit and emptyWithout, set up in ready, which empty what no longer fits
 * the country or city.
 */
import { allStateLists, isHome, postalCodeOf, Zip } from '../../components/field-panels/postal-code';
import { City, inputsOf, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { bindings, define } from '../../foundation/component';
import { Lead } from '../records/lead';

const lead = inputsOf(Lead);

type Prefix = 'COMPANY' | 'SHIP_TO';

/** A lead has two addresses, whose fields differ in how their names begin. */
function inputs(prefix: Prefix) {
  // The const type parameter keeps the literal, so name('CITY') has the type 'COMPANY_CITY' |
  // 'SHIP_TO_CITY' rather than string and can serve as a field name of Lead.
  const name = <const Part extends string>(part: Part) => `${prefix}_${part}` as `${Prefix}_${Part}`;
  return {
    selCountry: lead(fastFind.ValidCodes, name('COUNTRY'), {
      store: { codeType: 'valid_codes_country_codes', sorters: [{ property: 'TQ_FIRST_SORT' }] },
      valueField: 'name',
      placeholder: 'Country',
      required: true,
    }),
    txtStreet: lead(Text, name('ADDRESS'), {
      placeholder: 'Street Address',
      errorName: 'Address',
      required: true,
    }),
    txtMore: lead(Text, name('ADDRESS_2'), { placeholder: 'Street Address (Opt.)' }),
    txtCity: lead(City, name('CITY'), { placeholder: 'City', errorName: 'city', required: true }),
    selState: lead(fastFind.ValidCodes, name('STATE'), { placeholder: 'State', required: true }),
    txtZip: lead(Zip, name('ZIP'), {
      placeholder: 'Zip Code',
      errorName: 'Zip/Postal Code',
      required: true,
    }),
    selCounty: lead(fastFind.CountyGeocode, name('COUNTY'), { placeholder: 'County', required: true }),
  };
}

/**
 * A missing input and a null value both give an empty string. The cast converts nothing.
 */
const textOf = (input: { getValue(): unknown } | null) => (input?.getValue() ?? '') as string;

export class BillingAddress extends define(lead.Form, {
  type: 'leads_form_address',
  settings: { label: 'Billing Address' },
  eConfig: inputs('COMPANY'),
}) {
  static bindings = bindings<BillingAddress>({
    selState: { when: (me) => !!me.stateList, store: (me) => me.stateList },
    txtZip: {
      inputFilter: (me) => postalCodeOf(me.country).inputFilter,
      maxLength: () => 10,
    },
    selCounty: {
      // The values below come from this form's own inputs, so one binding serves both addresses.
      when: (me) => isHome(me.country),
      addr: (me) => textOf(me.getTxtStreet()),
      city: (me) => textOf(me.getTxtCity()),
      state: (me) => textOf(me.getSelState()),
      zip: (me) => textOf(me.getTxtZip()),
    },
  });

  /** Its code; the lead has its name. */
  get country(): string {
    // The input's value is the country's name, so the code has to come from the selected record.
    // Without a selection the result is empty.
    return (this.getSelCountry()?.getSelection()?.get('CODE') as string | undefined) ?? '';
  }

  get stateList(): string | null {
    // No country counts as US here. A country without an entry gives null, and the binding above
    // then leaves the state out.
    return allStateLists[this.country || 'US'] ?? null;
  }

  /**
   * Must agree with the prefix given to inputs in the class definition, as ready builds its field
   * names from it.
   */
  protected get prefix(): Prefix {
    return 'COMPANY';
  }

  protected override ready() {
    super.ready();
    this.followEdit(
      (edited) => edited[`${this.prefix}_COUNTRY`],
      () => this.#countryChanged(),
    );
    // A lead may name it in words that nobody can choose, and means the same.
    this.emptyWithout(() => this.country, [`${this.prefix}_ZIP`]);
    // Where a country has no list of them, nobody sees the state of the former city.
    this.emptyWithout((edited) => !this.stateList && edited[`${this.prefix}_CITY`], [`${this.prefix}_STATE`]);
  }

  /** Empties what the new country doesn't have: states or counties. */
  #countryChanged() {
    const edited = this.getValue();
    if (!this.stateList) edited.set({ [`${this.prefix}_STATE`]: '' });
    if (!isHome(this.country)) edited.set({ [`${this.prefix}_COUNTY`]: '' });
  }
}

export class ShippingAddress extends define(BillingAddress, {
  type: 'leads_form_shipping_address',
  settings: { label: 'Shipping Address' },
  eConfig: inputs('SHIP_TO'),
}) {
  /**
   * The inherited ready reads this getter, so its callbacks work on SHIP_TO_COUNTRY and its
   * siblings.
   */
  protected override get prefix(): Prefix {
    return 'SHIP_TO';
  }
}
