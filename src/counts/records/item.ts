import { LocalTableSource } from '../../data/local/local-table-source';
import { boolean, type DataRecord, date, each, flag, number, record, text } from '../../data/record';
import { sumOf } from '../../foundation/number';
import { areEqual, isEmpty } from '../../foundation/values';
import { ITEM_TYPE, PLAN, QUARN_MODEL } from '../kinds';
import { itemChecks } from './item-checks';

/** Goes back to the server with a count. */
const sent = { forUpdate: true } as const;
const entered = { ...sent, allowNull: true } as const;

/** What a person enters; each is kept beside the value with which the item came, which tells what has changed. */
const entries = [
  'ACTUAL_COUNT',
  'UNPROCESSED_RECEIPT_QTY',
  'UNPROCESSED_USAGE_QTY',
  'ACTUAL_ITEM_WIDTH',
  'ACTUAL_ITEM_LENGTH',
] as const;

export type EntryField = (typeof entries)[number];

/** Under the name that older versions gave it; 0 was then also written for what nobody had counted. */
const firstValue = (name: string) =>
  number({
    allowNull: true,
    legacyName: `${name}_INITIAL`,
    legacySelect: `CASE WHEN ${name}_INITIAL = 0 AND LOCAL_USER_UPDATED IS NOT 'true' THEN NULL ELSE ${name}_INITIAL END`,
  });

const stock = <const Family extends string>(family: Family) =>
  each(number(sent), [
    `${family}_ALLOC_QTY`,
    `${family}_BOH_QTY`,
    `${family}_MAX_QTY`,
    `${family}_MIN_QTY`,
    `${family}_ON_ORD_QTY`,
    `${family}_REORD_QTY`,
  ] as const);

const keyFields = ['groupId', 'TQNO', 'TYPE', 'LINE_NO', 'PAGE_NO'] as const;

const isTrue = (value: unknown) => value === true || /^true$/i.test(String(value));
const isZero = (value: unknown) => !isEmpty(value) && String(value).trim() !== '' && Number(value) === 0;

/**
 * A row as it came: without a count 0 means nothing, unless the item was added here, and the first values are remembered
 * unless they are known.
 */
function withFirstValues(row: object): object {
  const data: Record<string, unknown> = { ...row };
  const isCounted =
    ['USER_UPDATED', 'LOCAL_USER_UPDATED', 'NEW_MANUAL_ITEM'].some((name) => isTrue(data[name])) ||
    /^y$/i.test(String(data.USER_UPDATED));
  for (const name of entries) if (!isCounted && isZero(data[name])) data[name] = null;
  for (const name of [...entries, 'ORDER_QTY'])
    if (!(`${name}_ORIG` in data)) data[`${name}_ORIG`] = data[name] ?? null;
  return data;
}

/** One line of a count group: a product with what is expected and what was counted. */
export class Item extends record('count item', {
  id: text({
    fieldOption: 'PRIMARY KEY',
    depends: keyFields,
    convert: (_id, item: DataRecord) => keyFields.map((name) => String(item.get(name))).join('-'),
  }),
  groupId: text(),
  ACCOUNT_NO: text(sent),
  ACTUAL_COST: number(sent),
  ACTUAL_COUNT: number({ ...entered, validators: itemChecks.ACTUAL_COUNT }),
  ACTUAL_COUNT_ORIG: firstValue('ACTUAL_COUNT'),
  ACTUAL_ITEM_LENGTH: number({ ...entered, validators: itemChecks.ACTUAL_ITEM_LENGTH }),
  ACTUAL_ITEM_LENGTH_ORIG: number({ allowNull: true }),
  ACTUAL_ITEM_WIDTH: number({ ...entered, validators: itemChecks.ACTUAL_ITEM_WIDTH }),
  ACTUAL_ITEM_WIDTH_ORIG: number({ allowNull: true }),
  ...each(text(sent), ['BARCODE_VALUE', 'BIN_LOCATION']),
  BIN_SEQ_NO: number(sent),
  COST_SOURCE: text(sent),
  ...stock('CO'),
  ...each(text(sent), ['COUNT_PLAN_ID', 'CUSTOMER_STOCK_NO', 'DEPT_NO']),
  DESCRIPTION: text({ ...sent, validators: itemChecks.DESCRIPTION }),
  DISCREPANCY_QTY: number(sent),
  ERROR_FOUND: flag(sent),
  ...each(number(sent), ['EXPECTED_COST', 'EXPECTED_COUNT', 'EXPECTED_ITEM_LENGTH', 'EXPECTED_ITEM_WIDTH']),
  /** Sent with the count whatever its values: that 0 was counted, older versions told only by their mark. */
  FORCE_UPDATED: boolean({
    legacyName: 'ACTUAL_COUNT_INITIAL',
    legacySelect:
      "CASE WHEN LOCAL_USER_UPDATED = 'true' AND ACTUAL_COUNT = ACTUAL_COUNT_INITIAL THEN 'true' ELSE 'false' END",
  }),
  GROUP_ID: text(sent),
  GROUP_SERIAL_NO: text({
    ...sent,
    convert: (serial) => serial.toUpperCase(),
    validators: itemChecks.GROUP_SERIAL_NO,
  }),
  ...each(text(sent), ['INV_CD', 'LOT_REFERENCE']),
  ITEM_NO: text({ ...sent, validators: itemChecks.ITEM_NO }),
  ITEM_NO_CD: text(sent),
  LAST_UPD_TMSTMP: date('Y-m-d-H.i.s.u', sent),
  /** The same to the last digit, by which the server knows whether the line has changed since. */
  LAST_UPD_TEXT: text({ mapping: ({ LAST_UPD_TMSTMP }) => LAST_UPD_TMSTMP as string }),
  ...each(text(sent), ['LINE_NO', 'LOC_1', 'LOC_2', 'LOC_3', 'LOC_4', 'LOC_5']),
  LOCAL_USER_UPDATED: boolean(),
  LOT_NO: number({ ...entered, convert: (lot) => lot || null, validators: itemChecks.LOT_NO }),
  MASTER_ACCOUNT: text(sent),
  MFR_CTL_NO: text({ ...sent, validators: itemChecks.MFR_CTL_NO }),
  ...stock('TQ'),
  ...each(text(sent), ['TQ_LOC', 'TQNO']),
  NEW_MANUAL_ITEM: boolean(),
  ...each(number(sent), ['ON_ORDER_QTY', 'ORDER_QTY']),
  ORDER_QTY_ORIG: firstValue('ORDER_QTY'),
  ...stock('OT'),
  ...each(text(sent), ['OWNER_CD', 'PLAN_TYPE', 'PAGE_NO', 'SHIP_TO_CUST_NO', 'QUARN_MODEL', 'STATUS_CD']),
  ...each(text(sent), ['STOREROOM_NO', 'SUP_TIER', 'TYPE']),
  UNPROCESSED_RECEIPT_QTY: number(entered),
  UNPROCESSED_RECEIPT_QTY_ORIG: firstValue('UNPROCESSED_RECEIPT_QTY'),
  UNPROCESSED_USAGE_QTY: number(entered),
  UNPROCESSED_USAGE_QTY_ORIG: firstValue('UNPROCESSED_USAGE_QTY'),
  ...each(text(sent), ['UOM', 'UPC_NO']),
  USER_UPDATED: flag({
    ...sent,
    legacyName: 'ACTUAL_COUNT_INITIAL',
    legacySelect: "CASE WHEN ACTUAL_COUNT_INITIAL > 0 THEN 'true' ELSE 'false' END",
  }),
  VENDOR_NAME: text(sent),
  WARNING_FOUND: flag(sent),
  COST_VARIANCE: number(sent),
  /** Nobody has looked: it got its 0 with all that was left. */
  IS_REST: boolean(),
  /** Somebody else has counted it too, which stays where nothing is entered here any more. */
  IS_TWICE: boolean(),
}) {
  constructor(data: object = {}, isReply = false) {
    super(withFirstValues(data), isReply);
  }

  get IS_QUARN() {
    return this.PLAN_TYPE === PLAN.QUARN;
  }
  get IS_PI_BELTING() {
    return this.PLAN_TYPE === PLAN.PI_BELTING;
  }
  get IS_MIN_MAX() {
    return this.IS_QUARN && this.QUARN_MODEL.toUpperCase() === QUARN_MODEL.MIN_MAX;
  }
  get IS_MANUAL_ITEM() {
    return this.TYPE === ITEM_TYPE.MANUAL;
  }

  // --- what follows from other fields

  /** With how much the shelf is filled up again; of an item that was added by hand, with what was entered first. */
  get KEEP_FILL_QTY() {
    return this.TQ_REORD_QTY || (this.IS_MANUAL_ITEM && this.ACTUAL_COUNT_ORIG) || 0;
  }

  /** The maker's number, the letters and digits of the product behind it. */
  get #parts(): readonly [maker: string, serial: string] {
    const at = this.TQNO.search(/[a-z]/i);
    if (at >= 0) return [this.TQNO.slice(0, at), this.TQNO.slice(at)];
    return [this.TQNO.length === 5 ? this.TQNO : '', ''];
  }

  override get MFR_CTL_NO(): string {
    return super.MFR_CTL_NO || this.#parts[0];
  }
  override set MFR_CTL_NO(value) {
    super.MFR_CTL_NO = value;
  }

  override get GROUP_SERIAL_NO(): string {
    return super.GROUP_SERIAL_NO || this.#parts[1].toUpperCase();
  }
  override set GROUP_SERIAL_NO(value) {
    super.GROUP_SERIAL_NO = value;
  }

  get Z_CODED() {
    return /^z/i.test(this.GROUP_SERIAL_NO);
  }

  /** Belts are counted by their area. */
  override get ACTUAL_COUNT(): number | null {
    if (!this.IS_PI_BELTING) return super.ACTUAL_COUNT;
    const { ACTUAL_ITEM_LENGTH: length, ACTUAL_ITEM_WIDTH: width } = this;
    return length === null || width === null ? null : areaOf(length, width);
  }
  override set ACTUAL_COUNT(value) {
    super.ACTUAL_COUNT = value;
  }

  override get ORDER_QTY(): number {
    if (!this.IS_QUARN) return super.ORDER_QTY;
    const { ACTUAL_COUNT: count, TQ_MIN_QTY: least, TQ_MAX_QTY: most } = this;
    if (!this.IS_MIN_MAX) return count ?? 0;
    return count !== null && count < least ? sumOf([most, -count]) : 0;
  }
  override set ORDER_QTY(value) {
    super.ORDER_QTY = value;
  }

  /** Something was entered on this device, and stands: it is sent with the count. */
  override get LOCAL_USER_UPDATED(): boolean {
    // The server may refuse a whole count for one added item that it doesn't know: without a count it stays here.
    if (this.NEW_MANUAL_ITEM) return !!this.ACTUAL_COUNT;
    if (this.IS_TWICE && entries.every((name) => this[name] === null || !this.#isEntered(name))) return false;
    const isLengthOther = this.ACTUAL_ITEM_LENGTH !== this.ACTUAL_ITEM_LENGTH_ORIG;
    const isWidthOther = this.ACTUAL_ITEM_WIDTH !== this.ACTUAL_ITEM_WIDTH_ORIG;
    const isSizeOther = isLengthOther || isWidthOther;
    const isCountOther = this.ACTUAL_COUNT !== this.ACTUAL_COUNT_ORIG;
    return (
      (this.IS_PI_BELTING ? isCountOther && isSizeOther : isCountOther || isSizeOther) ||
      this.ORDER_QTY !== (this.ORDER_QTY_ORIG ?? 0) ||
      this.UNPROCESSED_RECEIPT_QTY !== this.UNPROCESSED_RECEIPT_QTY_ORIG ||
      this.UNPROCESSED_USAGE_QTY !== this.UNPROCESSED_USAGE_QTY_ORIG ||
      this.FORCE_UPDATED
    );
  }

  /** Counted, here or before; what isn't remains to be counted. */
  get IS_UPDATED() {
    return this.USER_UPDATED || this.LOCAL_USER_UPDATED;
  }

  /** All that can be entered, in one. */
  get figures(): readonly (number | null)[] {
    return entries.map((name) => this[name]);
  }
  set figures(figures) {
    this.setAny(Object.fromEntries(entries.map((name, index) => [name, figures[index]])));
  }

  #isEntered(name: EntryField) {
    const isAlwaysSent = this.NEW_MANUAL_ITEM || this.FORCE_UPDATED;
    return (isAlwaysSent && this[name] !== null) || this[name] !== this[`${name}_ORIG`];
  }

  /**
   * What was entered here, also since it was sent, and for the rest what somebody else has; a belt's sides belong
   * together. What somebody else has counted isn't left over.
   */
  figuresOver(theirs: Item, sent: Item['figures'] = this.figures): Item['figures'] {
    return entries.map((name, index) => {
      const isLeftOver =
        name === 'ACTUAL_COUNT' && this.IS_REST && ![null, sent[index]].includes(theirs[name]);
      const isOurs = this.IS_PI_BELTING || this.#isEntered(name) || this[name] !== sent[index];
      return (isOurs && !isLeftOver ? this : theirs)[name];
    });
  }

  /** Whether somebody else has entered a figure: it isn't ours, nor what stood there before or was sent from here. */
  isCountedIn(theirs: Item, ours: Item['figures'], sent?: Item['figures']): boolean {
    const isKnown = !this.NEW_MANUAL_ITEM && !this.FORCE_UPDATED;
    const before = entries.map((name) => (isKnown ? this[`${name}_ORIG`] : null));
    // The line is a later one and says the same: what was sent had arrived, and somebody has put it back.
    const isPutBack = !!sent && areEqual(theirs.figures, before);
    return theirs.figures.some((figure, index) => {
      const known = [ours[index], sent?.[index], isPutBack ? null : before[index]];
      return figure !== null && !known.includes(figure);
    });
  }

  /** Names its line also at the server, which doesn't know the device's own keys. */
  get line() {
    return [this.SHOWN_TQNO || this.ITEM_NO, this.TYPE, this.PAGE_NO, this.LINE_NO].join('-');
  }

  /** Names it as it was before the server took something in: what was sent of it then is settled once it has changed. */
  get version() {
    return `${this.line} ${this.LAST_UPD_TEXT}`;
  }

  /** Whether both name the same goods, which one of them may say with less: another lot or bin has others. */
  isLike({ ITEM_NO, SHOWN_TQNO, LOT_NO, BIN_LOCATION }: Item) {
    const isOther = <T>(ours: T, theirs: T) => !!ours && !!theirs && ours !== theirs;
    if (isOther(this.LOT_NO, LOT_NO) || isOther(this.BIN_LOCATION.toUpperCase(), BIN_LOCATION.toUpperCase()))
      return false;
    return this.ITEM_NO && ITEM_NO ? this.ITEM_NO === ITEM_NO : this.SHOWN_TQNO === SHOWN_TQNO;
  }

  /** In the order of the count sheets, what was added by hand at the end. */
  get PAGE_SORT() {
    return (this.IS_MANUAL_ITEM ? '2' : '1') + this.PAGE_NO.padStart(6, '0') + this.LINE_NO.padStart(6, '0');
  }

  /** What is written on the goods: the number, or its parts where it isn't known as a whole. */
  get SHOWN_TQNO() {
    return this.TQNO || this.MFR_CTL_NO + this.GROUP_SERIAL_NO;
  }

  /** The form in which it is uploaded. */
  fetchUploadData(): Record<string, unknown> {
    const data = Object.entries(this.formatFor('U')).map(([name, value]) => [
      name,
      isEmpty(value) ? null : (value as unknown),
    ]);
    const stamp = this.LAST_UPD_TEXT;
    return { ...Object.fromEntries(data), ...(stamp && { LAST_UPD_TMSTMP: stamp }) };
  }
}

/** Rounds halves up; decimal fractions such as 1.005 aren't exact until they are whole hundredths. */
const areaOf = (length: number, width: number) =>
  Math.round(Number((length * width * 100).toPrecision(15))) / 100;

export const itemsOnDevice = new LocalTableSource(Item, 'COUNT_ITEMS');
