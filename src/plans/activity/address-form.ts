/*
 * Builds the form for the address of an activity from inputs that are each tied to one field of
 * the address record. The country steers the others: it picks the states on offer, and the zip
 * depends on it, as the four digits after the zip depend on the zip.
 */
import { allStateLists } from '../../components/field-panels/postal-code';
import { inputsOf, Phone, Text } from '../../components/fields';
import { replaceWhenTapped } from '../../components/fields/replace-when-tapped';
import { fastFind } from '../../components/lookups';
import { bindings, define } from '../../foundation/component';
import { ActivityAddress } from '../records/activity';

const address = inputsOf(ActivityAddress);
/**
 * One name serves as label and as errorName, so that a message speaks of a field as the form does.
 */
const required = (name: string) => ({ label: name, errorName: name, required: true });

/** Where an activity takes place. */
export class AddressForm extends define(address.Form, {
  type: 'sales_plan_form_address',
  eConfig: {
    addressName: address(Text, 'ADDRESS_NAME', { label: 'Address Name', placeholder: 'Enter Address Name' }),
    addLine1: address(Text, 'ADDRESS1', { ...required('Address Line 1'), placeholder: 'Enter Address' }),
    addLine2: address(Text, 'ADDRESS2', { label: 'Address Line 2', placeholder: 'Enter Address' }),
    selCountry: address(fastFind.ValidCodes, 'COUNTRY_CD', {
      ...required('Country'),
      placeholder: 'Country',
      store: { codeType: 'valid_codes_country_codes', sorters: [{ property: 'TQ_FIRST_SORT' }] },
    }),
    selState: address(fastFind.ValidCodes, 'STATE_CD', { ...required('State'), placeholder: 'State' }),
    city: address(Text, 'CITY', { ...required('City'), placeholder: 'Enter City' }),
    zip: address(Text, 'ZIP', { ...required('Zip'), placeholder: 'Enter Zip' }),
    locPhone: address(Phone, 'PHONE', { label: 'Phone', placeholder: "Enter Location's Phone" }),
  },
}) {
  static bindings = bindings<AddressForm>({ selState: { store: (me) => me.#stateList } });

  /**
   * States of the US are on offer until a country with a list of its own is chosen.
   */
  #known = allStateLists.US!;

  protected override ready() {
    super.ready();
    replaceWhenTapped(this.getZip()!);
    // The two rules form a chain: without a country there is no zip, and without a zip no
    // ZIP_PLUS_FOUR.
    this.emptyWithout(({ COUNTRY_CD }) => COUNTRY_CD, ['ZIP']);
    // Nobody sees these four digits here.
    this.emptyWithout(({ ZIP }) => ZIP, ['ZIP_PLUS_FOUR']);
  }

  /** Other countries have no list of their own: the last one stays. */
  get #stateList() {
    // Reading also remembers. If US is followed by a country that allStateLists lacks, the lookup
    // gives undefined and the states of the US stay.
    return (this.#known = allStateLists[this.getValue().COUNTRY_CD] ?? this.#known);
  }
}
