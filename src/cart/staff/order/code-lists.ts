/*
 * Defines two lists of codes for orders, services and countries, and how their records show and
 * sort. Both models build on `OrderCode`, and `orderCodeLists` ties each to its store and server
 * operation.
 */
import { CodeRecord } from '../../../data/code-lists/code-record';
import type { CodeList } from '../../../data/code-lists/code-lists';
import { countryPlace } from '../../../data/code-lists/code-records';
import { boolean, each, record, text } from '../../../data/record';
import { toProperCase } from '../../../foundation/text';
import * as server from '../../operations';

/** Shows its code on demand only, and "0" never. */
class OrderCode extends record(
  'valid_codes_order_code',
  { DISPLAY_CODE: boolean({ persist: false }) },
  { base: CodeRecord },
) {
  /**
   * The base decides first, and this can but narrow its answer. The comparison is with the text
   * "0", so a code such as "00" isn't held back here.
   */
  protected override showsCode() {
    return super.showsCode() && this.CODE !== '0';
  }
}

const name = text({ convert: toProperCase });

/** A service that can be ordered with goods. */
export class VasCode extends record(
  'valid_codes_vas_code',
  { ...each(text(), ['VAS_CODE', 'SERVICE_CODE_GROUP', 'UNIT_OF_MEASURE']), DESCRIPTION: name },
  { base: OrderCode },
) {
  static readonly code = 'VAS_CODE';
}

/** A country to which orders are shipped, with its tax district. */
export class CountryGeoCode extends record(
  'valid_codes_country_geo_code',
  { ...each(text(), ['COUNTRY_CD', 'GEO_CODE', 'TAID']), GEO_CD_COUNTRY: name },
  { base: OrderCode },
) {
  static readonly code = 'COUNTRY_CD';
  static readonly description = 'GEO_CD_COUNTRY';

  /**
   * Worked out from the code and not sent by the server. The sorter of `countryGeoCodes` names
   * this getter in a string, so the two must be renamed together.
   */
  get TQ_FIRST_SORT() {
    return countryPlace(this.CODE);
  }
}

/** For `validCodes.addStore`. */
export const orderCodeLists = {
  vasCodes: { storeId: 'valid_codes_vas_codes', operation: server.vasCodes, model: VasCode },
  countryGeoCodes: {
    storeId: 'valid_codes_country_geo_codes',
    operation: server.geoCodeCountries,
    model: CountryGeoCode,
    sorters: [{ property: 'TQ_FIRST_SORT' }],
  },
} satisfies Record<string, CodeList>;
