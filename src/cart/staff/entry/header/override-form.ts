import type { CountyGeocode } from '../../../../data/common/county-geocode';
import { stateLists } from '../../../../components/field-panels/postal-code';
import { Checkbox, City, inputsOf, Phone, Text } from '../../../../components/fields';
import { replaceWhenTapped } from '../../../../components/fields/replace-when-tapped';
import { fastFind } from '../../../../components/lookups';
import { holdMask } from '../../../../data/request/view-mask';
import { bindings, define, field } from '../../../../foundation/component';
import type { CountryGeoCode } from '../../order/code-lists';
import { OverrideAddress } from '../../order/override-address';

const address = inputsOf(OverrideAddress);
const record = (me: OverrideForm) => me.getValue();
/** The countries whose postal codes have letters between their digits. */
const lettered: readonly unknown[] = 'AI BM BN CA FK GB GG GI IE IM JE KY MT NL SH SZ TC VG'.split(' ');

/** Where an order is shipped instead: in a county, or in another country. */
export class OverrideForm extends define(address.Form, {
  type: 'om_form_override_address',
  eConfig: {
    txtName: address(Text, 'name', { label: 'Name', placeholder: 'Address Name', required: true }),
    txtLine1: address(Text, 'addrLine1', { label: 'Address', placeholder: 'Street Address', required: true }),
    txtLine2: address(Text, 'addrLine2', { placeholder: 'Street Address' }),
    txtLine3: address(Text, 'addrLine3', { placeholder: 'Street Address' }),
    txtCity: address(City, 'city', { label: 'City', required: true }),
    selState: address(fastFind.ValidCodes, 'state', { label: 'State or Province', required: true }),
    txtZip: address(Text, 'zip', { label: 'Zip Code', required: true }),
    selCounty: address(fastFind.CountyGeocode, 'geoCode', {
      label: 'County',
      required: true,
      autoSelect: true,
    }),
    txtPhone: address(Phone, 'phone', { label: 'Phone Number' }),
    chkExport: address(Checkbox, 'export', { label: 'Export' }),
    selCountry: address(fastFind.ValidCodes, 'country', {
      label: 'Country',
      valueField: 'DISPLAY',
      store: {
        codeType: 'valid_codes_country_geo_codes',
        filters: [{ property: 'CODE', operator: '!=', value: 'US' }],
        sorters: [{ property: 'TQ_FIRST_SORT' }],
      },
    }),
  },
}) {
  static bindings = bindings<OverrideForm>({
    selState: { when: (me) => !!me.stateList, store: (me) => me.stateList },
    // Other countries have letters in it.
    txtZip: { inputFilter: (me) => (record(me).export ? /[\dA-Z -]/i : /[\d-]/) },
    selCounty: {
      when: (me) => !record(me).export,
      displayValue: field(record, 'countyName'),
      addr: (me) => record(me).addrLine1,
      addr2: (me) => record(me).addrLine2,
      city: (me) => record(me).city,
      state: (me) => record(me).state,
      zip: (me) => record(me).zip,
      tqLoc: (me) => record(me).tqLoc || undefined,
    },
    selCountry: { when: (me) => record(me).export, displayValue: (me) => record(me).country },
  });

  get #country() {
    return this.getSelCountry()?.getSelection() as CountryGeoCode | null | undefined;
  }

  /** The states of the chosen country, if they are known. */
  get stateList(): string | null {
    return stateLists[this.#country?.CODE || 'US'] ?? null;
  }

  protected override ready() {
    super.ready();
    replaceWhenTapped(this.getTxtZip()!);
    this.getChkExport()!.on('value_changed', (_field, isExport) => {
      if (!isExport) this.#leaveCountry(['state', 'zip']);
    });
    this.followEdit(
      ({ city, state }) => `${city}, ${state}`,
      () => (record(this).export ? this.#findState() : record(this).set(districtAtHome(record(this)))),
    );
  }

  /** Waits where the county of the address is still to be found, or wasn't: without it the order has no tax district. */
  async findCounty() {
    const counties = this.getSelCounty()?.getStore();
    if (counties?.isAwaited || counties?.hasFailed) await counties.reload().finally(holdMask());
  }

  updateSelCounty(field: InstanceType<typeof fastFind.CountyGeocode> | null) {
    field?.on('select', (_field, [county]) => {
      if (county) record(this).set({ taid: (county as CountyGeocode).TAID });
    });
  }

  updateSelCountry(field: InstanceType<typeof fastFind.ValidCodes> | null) {
    field?.on('select', (_field, [country]) => this.#countryChosen(country as CountryGeoCode | undefined));
  }

  /** An export has the tax district of its country; without one it is again where it was. */
  #countryChosen(country: CountryGeoCode | undefined) {
    if (!country) return this.#leaveCountry();
    const edited = record(this);
    edited.set({ countyName: '', geoCode: country.GEO_CODE, taid: country.TAID });
    // The country is asked for last: a code that has been typed is that of the new place. Before "Export" is ticked,
    // only its digits can be typed.
    const isTyped =
      edited.isModified('zip') && (!lettered.includes(country.CODE) || /[A-Z]/i.test(edited.zip));
    if (edited.isModified('country')) {
      if (!isTyped) edited.set({ zip: '' });
      // Whoever has filled in the address looks no more for what the country still asks of it above.
      if (edited.city) for (const each of [this.getSelState(), this.getTxtZip()]) each?.validate();
    }
    this.#findState();
  }

  /** Where a country has no list of them, nobody sees the state: that of the saved city is no other one's. */
  #findState() {
    const edited = record(this);
    if (this.stateList) return;
    const isSaved = !edited.isModified('country') && !edited.isModified('city');
    edited.set({ state: isSaved ? (saved(edited, 'state') as string) : '' });
  }

  /** What is named is again as it was saved, unless that was abroad too, or in another city. */
  #leaveCountry(names: readonly ('state' | 'zip')[] = ['state']) {
    const edited = record(this);
    const isElsewhere = saved(edited, 'country') || edited.isModified('city');
    const before = (name: 'state' | 'zip') => (isElsewhere ? '' : saved(edited, name));
    if (edited.country)
      edited.setAny({ country: '', ...Object.fromEntries(names.map((name) => [name, before(name)])) });
    edited.set(districtAtHome(edited));
  }
}

const saved = (edited: OverrideAddress, name: keyof OverrideAddress['$values']): unknown =>
  edited.isModified(name) ? edited.modified.get(name) : edited.get(name);

/** That of the saved address in the same place; for another one the county is looked up. */
function districtAtHome(edited: OverrideAddress) {
  const isSaved = !saved(edited, 'country') && !edited.isModified('city') && !edited.isModified('state');
  const names = ['countyName', 'geoCode', 'taid'] as const;
  return Object.fromEntries(names.map((name) => [name, isSaved ? saved(edited, name) : '']));
}
