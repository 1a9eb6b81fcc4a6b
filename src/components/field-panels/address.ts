import { Address as AddressRecord } from '../../data/common/address';
import { bindings, define, element, field } from '../../foundation/component';
import { City, inputsOf, Text } from '../fields';
import { fastFind } from '../lookups';
import { Phone } from './phone';
import { isHome, PostalCode, stateLists } from './postal-code';

const address = inputsOf(AddressRecord);
const record = (me: Address) => me.getValue();

/** Edits an address; its country says which states there are and how a postal code reads. */
export class Address extends define(address.Form, {
  type: 'field_panel_address',
  settings: {
    /** The states while no country is chosen. */
    stateCodeType: 'valid_codes_us_state_codes' as string | null,
    tqLoc: null as string | null,
  },
  eConfig: {
    txtName: address(Text, 'NAME', { placeholder: 'Address Name', required: true }),
    txtContactName: address(Text, 'CONTACT_NAME', {
      placeholder: 'Contact Name',
      required: true,
      autocomplete: 'name',
    }),
    selCountry: address(fastFind.ValidCodes, 'COUNTRY', {
      store: { codeType: 'valid_codes_country_codes', sorters: [{ property: 'TQ_FIRST_SORT' }] },
      placeholder: 'Select Country',
      errorName: 'Country',
      required: true,
    }),
    txtLine1: address(Text, 'LINE_1', {
      placeholder: 'Street Address',
      required: true,
      autocomplete: 'address-line1',
    }),
    txtLine2: address(Text, 'LINE_2', { placeholder: 'Street Address', autocomplete: 'address-line2' }),
    txtLine3: address(Text, 'LINE_3', { placeholder: 'Street Address', autocomplete: 'address-line3' }),
    txtCity: address(City, 'CITY', {
      placeholder: 'City',
      required: true,
      autocomplete: 'address-level2',
    }),
    selState: address(fastFind.ValidCodes, 'STATE', {
      placeholder: 'Select State',
      errorName: 'State',
      required: true,
    }),
    postalCodePanel: element(PostalCode, { txtPostalCode: { required: true } }),
    selCounty: address(fastFind.CountyGeocode, 'COUNTY', {
      placeholder: 'County',
      required: true,
      autoSelect: true,
    }),
    phonePanel: element(Phone, { txtPhone: { required: true } }),
  },
}) {
  static bindings = bindings<Address>({
    // Few have one, which must not stay unseen when somebody writes another address over it.
    txtLine3: { when: (me) => (me.#hasLine3 ||= !!record(me).LINE_3) },
    selCountry: { displayValue: field(record, 'COUNTRY_NAME') },
    selState: {
      when: (me) => !!me.stateList,
      store: (me) => me.stateList,
      displayValue: field(record, 'STATE_NAME'),
    },
    selCounty: {
      when: (me) => isHome(me.country),
      displayValue: field(record, 'COUNTY_NAME'),
      addr: (me) => record(me).LINE_1,
      addr2: (me) => record(me).LINE_2,
      city: (me) => record(me).CITY,
      state: (me) => record(me).STATE,
      zip: (me) => record(me).POSTAL_CODE,
      tqLoc: (me) => me.getTqLoc() || undefined,
    },
  });

  /** The field doesn't go when it is emptied. */
  #hasLine3 = false;

  get country(): string {
    return record(this).COUNTRY;
  }

  get stateList(): string | null {
    const { country } = this;
    return country ? (stateLists[country] ?? null) : this.getStateCodeType();
  }

  protected override ready() {
    super.ready();
    this.followEdit(
      ({ COUNTRY }) => COUNTRY,
      () => this.#countryChanged(),
    );
    this.emptyWithout(({ COUNTRY }) => COUNTRY, ['POSTAL_CODE', 'POSTAL_PLUS_FOUR']);
    // Where a country has no list of them, nobody sees the state of the former city.
    this.emptyWithout(({ CITY }) => !this.stateList && CITY, ['STATE', 'STATE_NAME']);
    // No other country asks for its county, by which an order is taxed.
    this.emptyWithout(({ CITY }) => !isHome(this.country) && CITY, ['COUNTY', 'COUNTY_NAME']);
  }

  /** Empties what the new country doesn't have: states or counties. */
  #countryChanged() {
    const edited = record(this);
    if (!this.stateList) edited.set({ STATE: '', STATE_NAME: '' });
    if (!isHome(this.country)) edited.set({ COUNTY: '', COUNTY_NAME: '' });
  }
}
