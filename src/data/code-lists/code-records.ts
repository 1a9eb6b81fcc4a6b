/*
 * Describes the records of the code lists, one class for each shape of row. Most build on
 * CodeRecord and only tell it, by the static code and description, which fields to read; from
 * these it derives the id, CODE and the text people choose by. Some also change whether the code
 * is part of that text. Product groups form a tree and stand apart, with the same CODE and DISPLAY
 * worked out by themselves.
 */
import { toProperCase } from '../../foundation/text';
import { boolean, flag, record, recordsOf, text } from '../record';
import { CodeRecord } from './code-record';

/**
 * A shorter name, so that the classes below can pass it on as { base }.
 */
const base = CodeRecord;

/** Codes that the server keeps by a code type. */
export class BaseValidCode extends record(
  'valid_codes_base_valid_code',
  { DESCRIPTION: text(), CODE_VALUE: text(), DISPLAY_CODE: boolean({ default: true }) },
  { base },
) {}

export class ListsSAMCode extends record(
  'valid_codes_lists_sam_code',
  { name: text(), code: text(), DISPLAY_CODE: boolean() },
  { base },
) {
  /**
   * CodeRecord's constructor takes the id from the data under this name, and CODE reads the same
   * field. It must be spelled exactly like the field above, or the records have no id.
   */
  static readonly code = 'code';
  static readonly description = 'name';
}

const firstCountries = ['', 'US', 'CA', 'MX', 'AU'];

/** The countries of the company's own branches come first. */
export function countryPlace(code: string) {
  // The place is the index in the list: "US" gives 1 and "MX" 3, and an empty code comes before
  // them all with 0. A country not listed, such as "FR", gives 9999 and so follows them.
  const place = firstCountries.indexOf(code);
  return place < 0 ? 9999 : place;
}

export class CountryCode extends record('valid_codes_country_code', {}, { base: ListsSAMCode }) {
  static readonly code = 'code';
  static readonly description = 'name';

  /**
   * Read by the sorter of the list of countries, which names this property.
   */
  get TQ_FIRST_SORT() {
    return countryPlace(this.CODE);
  }
}

export class CarrierCode extends record(
  'valid_codes_carrier_code',
  {
    ACCT_REQUIRED: flag(),
    ALLOW_HAZARDOUS: flag(),
    BILL_FLAG: flag(),
    CARRIER_CD: text(),
    CARRIER_DESC: text(),
    CARRIER_TYPE: text(),
    COD_INDICATOR: flag(),
    EMERGENCY_FLAG: flag(),
    HOLD_FOR_PICKUP: flag(),
    PREFERRED_CARRIER: flag(),
    PREMIUM_CARRIER: flag(),
    SERVICE_ICON: text(),
    SERVICE_INDICATOR: flag(),
    STATUS_FLAG: flag(),
  },
  { base },
) {
  /**
   * Replaces the CODE_VALUE that CodeRecord assumes, as these rows have a field of their own for
   * the code. The classes below do the same.
   */
  static readonly code = 'CARRIER_CD';
  static readonly description = 'CARRIER_DESC';
}

export class OrderSourceCode extends record(
  'valid_codes_order_source_code',
  { VALID_TO_DISPLAY: flag(), ORDER_SOURCE_CD: text(), ORDER_SOURCE_DESC: text(), STATUS_FLAG: text() },
  { base },
) {
  static readonly code = 'ORDER_SOURCE_CD';
  static readonly description = 'ORDER_SOURCE_DESC';
}

export class ShipChargesCode extends record(
  'valid_codes_ship_charges_code',
  {
    SHIP_CHARGES_CD: text(),
    SHIP_CHARGES_DESC: text(),
    SHIP_CHARGE_TYPE: text(),
    STATUS_FLAG: text(),
    ACCT_REQUIRED: flag(),
  },
  { base },
) {
  static readonly code = 'SHIP_CHARGES_CD';
  static readonly description = 'SHIP_CHARGES_DESC';
}

export class ShipMethodCode extends record(
  'valid_codes_ship_method_code',
  {
    ALLOW_HAZARDOUS: flag(),
    CARRIER_FLAG: flag(),
    PICK_IMMED_VALID: flag(),
    SHIP_METHOD_DESC: text(),
    SHIP_METHOD_CD: text(),
    STATUS_FLAG: text(),
    VALID_FOR: text(),
  },
  { base },
) {
  static readonly code = 'SHIP_METHOD_CD';
  static readonly description = 'SHIP_METHOD_DESC';
}

export class CostSavingsCode extends record(
  'valid_codes_cost_savings_code',
  { DESCRIPTION: text(), VAS_CODE: text() },
  { base },
) {
  /**
   * The description needs no such line: its field is called DESCRIPTION, as CodeRecord expects.
   */
  static readonly code = 'VAS_CODE';

  /**
   * People see the description alone, whatever the row says, as DISPLAY asks this before it adds
   * the code.
   */
  protected override showsCode() {
    return false;
  }
}

export class ManufacturerCode extends record(
  'valid_codes_manufacturer_code',
  { name: text(), mfrCtlNo: text(), DISPLAY_CODE: boolean({ default: true }) },
  { base },
) {
  static readonly code = 'mfrCtlNo';
  static readonly description = 'name';

  protected override showsCode() {
    // The code "0" is left out of the text even where codes are shown, so that entry appears by
    // its name only; others follow their DISPLAY_CODE.
    return super.showsCode() && this.CODE !== '0';
  }
}

/** A node of the tree of product groups. */
export class ProductGroupCode extends record('valid_codes_product_group_code', {
  cls: text(),
  icon: text(),
  id: text(),
  text: text({ convert: toProperCase }),
  leaf: boolean(),
  children: recordsOf((): any => ProductGroupCode),
}) {
  /**
   * This class doesn't build on CodeRecord, so it has to offer CODE and DISPLAY itself for those
   * who read them from any code. The id serves as the code.
   */
  get CODE() {
    return this.id;
  }

  get DISPLAY() {
    return this.text;
  }

  /**
   * Goes by the leaf mark and not by the children, so a group without children can still count as
   * expandable.
   */
  get expandable() {
    return !this.leaf;
  }
}
