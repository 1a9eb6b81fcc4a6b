/*
 * Translates the entries of a customer's address book between the server's names and those of the
 * screen's addresses. Loading goes through the mappings of `BookAddress`; for a change,
 * `fetchServerData` turns the record back and takes out what the request shouldn't carry.
 */
import { toProperCase } from '../../foundation/text';
import { boolean, date, record, text } from '../record';
import { serverSource } from '../request/server-source';
import * as server from '../operations';
import { store } from '../store';
import { Address } from './address';

/** What only the server or the screen knows of an entry. */
const notSent = [
  'isDefault',
  'canEdit',
  'canDelete',
  'lastUpdateTimestamp',
  'creationTimestamp',
  'lastUpdateUserID',
  'creationUserID',
  'customerName',
  'CONTACT_NAME',
  'PHONE',
  'PHONE_EXT',
  'FAX',
  'POSTAL_PLUS_FOUR',
  'COUNTRY',
  'STATE_NAME',
];

/** An entry in the address book of a web-store customer. */
export class BookAddress extends record(
  'address book entry',
  {
    ADDRESS_ID: text({ mapping: 'addressID' }),
    ADDRESS_TYPE: text({ mapping: 'addressType', default: 'S' }),
    CAN_DELETE: boolean({ mapping: 'canDelete', default: true }),
    CAN_EDIT: boolean({ mapping: 'canEdit', default: true }),
    CITY: text({ mapping: 'city' }),
    COUNTRY_NAME: text({ mapping: 'country', default: 'United States', convert: toProperCase }),
    COUNTY: text({ mapping: 'geoCode' }),
    COUNTY_NAME: text({ mapping: 'county', convert: toProperCase }),
    CREATION_TMSTMP: date('m/d/Y', { mapping: 'creationTimestamp' }),
    CREATION_USER_ID: text({ mapping: 'creationUserID' }),
    CUSTOMER_NO: text({ mapping: 'custNo' }),
    CUSTOMER_NAME: text({ mapping: 'customerName' }),
    IS_DEFAULT: boolean({ mapping: 'isDefault' }),
    LAST_UPDATE_TMSTMP: date('m/d/Y', { mapping: 'lastUpdateTimestamp' }),
    LAST_UPDATE_USER_ID: text({ mapping: 'lastUpdateUserID' }),
    LINE_1: text({ mapping: 'addressLine1' }),
    LINE_2: text({ mapping: 'addressLine2' }),
    LINE_3: text({ mapping: 'addressLine3' }),
    LINE_4: text({ mapping: 'addressLine4' }),
    TQ_LOC: text({ mapping: 'tqLoc' }),
    NAME: text({ mapping: 'label' }),
    POSTAL_CODE: text({ mapping: 'postalCode' }),
    STATE: text({ mapping: 'state' }),
  },
  { base: Address },
) {
  static override readonly keyNames = ['ADDRESS_ID'];
  static override readonly together = [
    'COUNTRY_NAME',
    'LINE_1',
    'LINE_2',
    'LINE_3',
    'LINE_4',
    'CITY',
    'STATE',
    'POSTAL_CODE',
    'COUNTY',
    'COUNTY_NAME',
  ];
  /**
   * Mind the crossed names: COUNTY holds the server's `geoCode`, and COUNTY_NAME its `county`.
   */
  static override readonly lookedUp = ['COUNTY', 'COUNTY_NAME'];

  /** The body of the requests that change the address book. */
  fetchServerData() {
    // The keys are now the names that the server uses, such as `addressID`. That is why `notSent`
    // lists mapped names like `isDefault`, and field names only for fields like PHONE that this
    // model gives no mapping.
    const data = this.getData({ stripData: true, mappingNames: true, persist: true });
    // Also finds keys that belong to no field of the model, so that they are dropped without
    // having to be listed.
    const undeclared = Object.keys(data).filter((name) => !isDeclared(name));
    for (const name of [...notSent, ...undeclared]) delete data[name];
    // The default goes out as a letter in place of `isDefault`, which was taken out above: true
    // gives "Y", false or an empty value "N".
    return { ...data, defaultFlag: this.IS_DEFAULT ? 'Y' : 'N' };
  }
}

/**
 * Compares with the name a field is sent under: CITY is known as "city", and a field without a
 * mapping by its own name. It may stand below the class because it is first used when a request is
 * built.
 */
const isDeclared = (sentName: string) =>
  BookAddress.fields.some(({ name, mapping }) => (mapping ?? name) === sentName);

export const Addresses = store({
  model: BookAddress,
  source: serverSource(server.addresses),
});
