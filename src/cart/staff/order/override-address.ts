import { any, bodyOf, boolean, each, record, text, type Members } from '../../../data/record';
import { serverSource } from '../../../data/request/server-source';
import { silentLoads, store } from '../../../data/store';
import { toProperCase } from '../../../foundation/text';
import * as server from '../../operations';

/** A list that may come as JSON text. */
function parsed(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}

/** Where the goods go, and by which taxes. */
const place = [
  'name',
  'addrLine1',
  'addrLine2',
  'addrLine3',
  'city',
  'state',
  'zip',
  'county',
  'countyName',
  'country',
  'geoCode',
  'taid',
] as const;

const sent: Members<OverrideAddress> = [
  'tqLoc',
  'orderCtlNo',
  'shipperCtlNo',
  'customerNo',
  'phone',
  ...place,
];

/** Where an order is shipped instead of the customer's own address. */
export class OverrideAddress extends record('override address', {
  ...each(text(), ['name', 'phone', 'addrLine1', 'addrLine2', 'addrLine3', 'addrLine4']),
  ...each(text(), ['city', 'state', 'zip', 'county', 'countyName']),
  /** Empty within the country. */
  country: text({ convert: toProperCase, serialize: (name) => name.toUpperCase() }),
  export: boolean({ depends: ['country'], convert: (isExport, address) => isExport || !!address.country }),
  /** The tax district, and the number that goes with it. */
  ...each(text(), ['geoCode', 'taid']),
  ...each(any({ convert: parsed }), ['counties', 'geocodes']),
  ...each(text(), ['tqLoc', 'orderCtlNo', 'shipperCtlNo', 'customerNo', 'userId']),
  ...each(text(), ['addressType', 'arrayValue', 'requestType', 'error', 'errorMsg']),
}) {
  static override readonly together = [...place, 'export'];
  static override readonly lookedUp = ['county', 'countyName', 'geoCode', 'taid'];

  /** Empty while there is none. */
  get text() {
    const { name, addrLine1, addrLine2, addrLine3, city, state, zip, country } = this;
    return [name, addrLine1, addrLine2, addrLine3, city, state, zip, country].filter(Boolean).join(', ');
  }

  fetchServerData() {
    return { ...bodyOf(this, sent), noGeoChange: false };
  }
}

/** One address, or none. */
export const OverrideAddresses = store({
  model: OverrideAddress,
  source: serverSource(server.shipToOverride),
  ...silentLoads,
});
