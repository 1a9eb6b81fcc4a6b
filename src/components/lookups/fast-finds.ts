import { CountyGeocodes, type CountyGeocode as County } from '../../data/common/county-geocode';
import { type Contact, Contacts } from '../../data/common/customer-contact';
import {
  type Employee as Colleague,
  Employees,
  ManufacturerSearches,
  Suppliers,
} from '../../data/common/fast-find';
import { user } from '../../data/session/current';
import { ownPlace } from '../../data/session/place-of-page';
import { ChainedStore, type StoreSettings } from '../../data/store';
import { define, html, validation } from '../../foundation/component';
import { formatCount } from '../../foundation/number';
import { dashed } from '../../foundation/text';
import { isEmpty } from '../../foundation/values';
import { FastFind } from './fast-find';
import type { StoreChoice } from './lookup-field';

export { FastFindTree, Manufacturers, ValidCodes, ValidCodesTree } from './code-lists';
export { Customer } from './customer';
export { FastFind };

type Row = ((record: any) => unknown) | null;

/** A row of somebody's name and what tells them from others of that name. */
const person =
  <Person>(read: (record: Person) => readonly [name: string, ...more: string[]]): Row =>
  (record: Person) => {
    const [name, ...more] = read(record);
    return html`<span class="main"
      ><span class="name">${name}</span><span class="small">${dashed(...more)}</span></span
    >`;
  };

export class CustomerContact extends define(FastFind, {
  type: 'tq_fast_find_customer_contact',
  settings: {
    store: { autoLoad: true } as StoreChoice,
    queryMode: 'local' as const,
    queryParam: 'CONTACT_NAME',
    displayField: 'CONTACT_NAME',
    valueField: 'CONTACT_ID',
    tqLoc: null as string | null,
    customerNo: null as string | null,
    pickerTpl: person((each: Contact) => [each.CONTACT_NAME, each.CONTACT_INTNET_ID]),
  },
}) {
  static source = Contacts;
  static params = { tqLoc: 'TQ_LOC', customerNo: 'CUSTOMER_NO' };
}

export class Employee extends define(FastFind, {
  type: 'tq_fast_find_employee',
  settings: {
    queryParam: 'QUERY',
    displayField: 'EMP_DISPLAY_NAME',
    valueField: 'EMPLOYEE_ID',
    tqLoc: null as string | null,
    hasValidUser: null as boolean | null,
    pickerTpl: person((each: Colleague) => [each.EMP_DISPLAY_NAME, each.EMP_TQ_LOC, each.EMP_EMAIL]),
  },
}) {
  static source = Employees;
  static params = { tqLoc: 'FILTER_BY_LOC', hasValidUser: 'HAS_VALID_ULDA_USER' };
}

export class ManufacturerSearch extends define(FastFind, {
  type: 'tq_fast_find_manufacturer_search',
  settings: { minChars: 2, displayField: 'MFR_DISPLAY_LIST', valueField: 'MFR_CTL_NO' },
}) {
  static source = ManufacturerSearches;
}

export class SupplierSearch extends define(FastFind, {
  type: 'tq_fast_find_supplier_search',
  settings: { minChars: 2, displayField: 'FullDisplay', valueField: 'SupplierNo' },
}) {
  static source = Suppliers;
}

/** The counties in which an address may lie; there are none before the address is complete. */
export class CountyGeocode extends define(FastFind, {
  type: 'tq_fast_find_county_geocode',
  settings: {
    queryMode: 'local' as const,
    queryParam: 'COUNTY',
    displayField: 'COUNTY',
    valueField: 'GEOCODE',
    addr: '',
    addr2: '',
    city: '',
    state: '',
    zip: '',
    tqLoc: 'EB99',
    pickerTpl: ({ COUNTY, CONFIDENCE, INFO_DISPLAY, TAID }: County) =>
      html`<span class="main">
        <span class="name">${COUNTY} (${formatCount(CONFIDENCE)})</span>
        <span>${INFO_DISPLAY}</span>
        <span class="soft">${TAID}</span>
      </span>`,
  },
}) {
  static source = CountyGeocodes;
  static params = { addr: 'addr', addr2: 'addr2', city: 'city', state: 'state', zip: 'zip', tqLoc: 'tqloc' };

  /** Where the addresses lie whose counties are in the list. */
  #found: string | null = null;
  /** The one whose counties didn't come, and were asked for once more. */
  #triedAgain: string | null = null;

  get #place() {
    return [this.getState(), this.getCity(), this.getZip()].join();
  }

  protected override onStoreRefresh() {
    const { hasFailed, isAwaited } = this.getStore()!;
    // What is typed meanwhile filters the list, too.
    if (!hasFailed && !isAwaited) this.#found = this.#place;
    super.onStoreRefresh();
  }

  /**
   * Until the server has looked for another place, what stands here is the county of the one before. Where it fails twice,
   * nobody who has one is kept from saving.
   */
  override validate() {
    const store = this.getStore();
    const place = this.#place;
    const isMissing = this.isEmpty && !!(store?.hasFailed || store?.isLoading || store?.isLoadPending);
    const isElsewhere = this.#found !== null && this.#found !== place;
    if (!store || !(isMissing || isElsewhere)) return this.#checkPlace();
    if (!store.isAwaited) {
      if (!store.hasFailed || (this.#triedAgain === place && !isMissing)) return super.validate();
      this.#triedAgain = place;
      void store.reload();
    }
    return validation([], ['The county is still being looked up for this address. Please try again.']);
  }

  /** Where there is nothing to choose, the address is wrong. */
  #checkPlace() {
    const result = super.validate();
    const isUnknown = this.isEmpty && this.#found === this.#place && !this.getStore()?.allRows.length;
    if (result.valid || !isUnknown) return result;
    return validation(
      [],
      ['No county was found for this address. Please check its city, state and zip code.'],
    );
  }
}

/**
 * A location of the organisation; `true` is the person's own one. What has a colleague's keeps it, though the list
 * lacks that.
 */
export class Location extends define(FastFind, {
  type: 'tq_fast_find_location',
  settings: {
    placeholder: 'Select Location',
    queryMode: 'local' as const,
    queryParam: 'display',
    minChars: 1,
    anyMatch: true,
    displayField: 'display',
    valueField: 'id',
    /** An empty field begins with the person's own location. */
    defaultToCurrent: true,
  },
}) {
  protected override makeStore(given: StoreSettings<any>) {
    return new ChainedStore<any>({ of: user.rollupNodes, sorters: [{ property: 'tq_loc' }], ...given });
  }

  applyValue(value: unknown) {
    return value === true ? (ownPlace(user)?.id ?? null) : value === false ? undefined : value;
  }

  protected override ready() {
    super.ready();
    this.updateDefaultToCurrent(this.getDefaultToCurrent());
  }

  updateDefaultToCurrent(isOn: boolean) {
    if (this.isConfigured && isOn && !this.getValue()) this.setValue(true);
  }

  protected override get nameless() {
    return (this.getValue() as string | null) ?? '';
  }

  protected override get isEmpty() {
    return isEmpty(this.getValue());
  }
}
