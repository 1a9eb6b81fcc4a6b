import { Address } from '../common/address';
import type { AnyReply } from '../request/operation';

/** The fields of an address and the ends of the names under which the customer's data holds them. */
export const ends = {
  CITY: 'City',
  COUNTRY_NAME: 'Country',
  COUNTY: 'GeoCode',
  COUNTY_NAME: 'County',
  FAX: 'Fax',
  LINE_1: 'Addr1',
  LINE_2: 'Addr2',
  LINE_3: 'Addr3',
  PHONE: 'Phone',
  PHONE_EXT: 'PhoneExt',
  POSTAL_CODE: 'PostalCode',
  POSTAL_PLUS_FOUR: 'ZipPlusFour',
  STATE: 'State',
};

/** Where a customer's goods or invoices go unless they choose another address. */
export function defaultAddress(info: AnyReply | null, kind: 'shipping' | 'billing') {
  const values = Object.entries(ends).map(([name, end]) => [name, info?.[kind + end]]);
  return new Address({ ...Object.fromEntries(values), CONTACT_NAME: info?.contactName });
}
