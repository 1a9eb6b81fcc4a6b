import { LocalTableSource } from '../../data/local/local-table-source';
import { any, boolean, date, each, flag, number, record, recordOf, text } from '../../data/record';
import type { Source } from '../../data/store';
import { user } from '../../data/session/current';
import { dashed, toProperCase } from '../../foundation/text';
import { isEmpty, pruneEmpty } from '../../foundation/values';
import { PLAN, QUARN_MODEL } from '../kinds';
import { ItemBarcodes } from './item-barcodes';
import type { SortFields } from './item-choices';
import { Items, type SentFigures } from './items';
import { PlanOptions } from './plan-options';

/** Known on this device only: no answer of the server changes it. */
const own = { internalOnly: true } as const;
/** Lasts as long as the page. */
const passing = { persist: false, ...own } as const;

const dates = date('m/d/Y');
const times = date('h:i A');
const moments = date('Y-m-d H:i:s.u');

const models: Readonly<Record<string, string>> = {
  YN: QUARN_MODEL.ORDER,
  YM: QUARN_MODEL.MIN_MAX,
  NY: QUARN_MODEL.KEEP_FILL,
};
const modelNames: Readonly<Record<string, string>> = { O: 'Order', MM: 'Min/Max', KF: 'Keep/Fill' };

/** The mail that follows a count, as it is sent. */
export type CountMail = Readonly<
  Record<
    | 'programId'
    | 'groupId'
    | 'location'
    | 'storeroom'
    | 'customerNo'
    | 'emailTo'
    | 'emailBody'
    | 'closeCountGroup',
    string
  >
>;

/** What a person downloads, counts and uploads as one: a part of a count plan. */
export class Group extends record('count group', {
  id: text({
    fieldOption: 'PRIMARY KEY',
    depends: ['TQ_LOC', 'GROUP_ID', 'COUNT_PLAN_ID', 'STOREROOM_NO'],
    convert: (_id, group: GroupKey) => keyOf(group),
  }),
  AMT_PCT_DIFF: number(),
  ...each(text(), ['ASSIGNED_EMP_ID_1', 'ASSIGNED_EMP_ID_2', 'ASSIGNED_USER_ID', 'ASSIGNED_USER_ID_2']),
  ...each(text(), ['COMPLETED_BY', 'CREATED_BY', 'DELETED_BY', 'DOWNLOADED_BY', 'FINALIZED_BY']),
  ...each(text(), ['PRINTED_BY', 'STARTED_BY']),
  ...each(flag(), ['CONFIRM_INPUT', 'CONSIGN', 'COUNT_COMPLETED', 'COUNT_DOWNLOADED', 'COUNT_FINALIZED']),
  ...each(flag(), ['COUNT_PRINTED', 'COUNT_STARTED']),
  ...each(text(), ['COUNT_PLAN_ID', 'CUST_NAME']),
  ...each(dates, ['DATE_COMPLETED', 'DATE_CREATED', 'DATE_DELETED', 'DATE_DOWNLOADED', 'DATE_FINALIZED']),
  ...each(dates, ['DATE_PRINTED', 'DATE_STARTED']),
  DEFAULT_CUST_NO: flag(),
  ...each(text(), ['DEF_ACCT_NO', 'DEF_DEPT_NO', 'DEF_HDG_1', 'DEF_HDG_2', 'DEF_HDG_3', 'DEF_HDG_4']),
  ...each(text(), ['DEF_HDG_5', 'DESCRIPTION']),
  DISABLE_ONORDER_FL: flag(),
  ...each(text(), ['GROUP_ID', 'GROUP_TYPE']),
  ...each(flag(), ['ISSUES', 'ITEM_CLASS_CD', 'LABEL_AT_ORD']),
  LANG_CD: text(),
  LINES: number(),
  /** How many of its items are counted, for the list. */
  LINES_UPDATED: number(own),
  ...each(text(), ['LOC_HDG_1', 'LOC_HDG_2', 'LOC_HDG_3', 'LOC_HDG_4', 'LOC_HDG_5']),
  /** The items are on this device. */
  LOCAL_COUNT_DOWNLOADED: boolean(own),
  LOCAL_DATE_DOWNLOADED: date(undefined, own),
  /** Everybody who has downloaded or opened it here. */
  LOCAL_USERS: any<readonly string[] | null>({
    ...own,
    legacyName: 'LOCAL_USER_ID',
    legacySelect: `CASE WHEN LOCAL_USER_ID <> '' THEN '["' || LOCAL_USER_ID || '"]' END`,
  }),
  /** What was sent, until the server answers: it may have it all the same. */
  LOCAL_SENT: any<SentFigures | null>(own),
  /** Who sent it: somebody else may go on here. */
  LOCAL_SENT_BY: text(own),
  /** Something else was sent before, which wasn't there yet when the server was asked. */
  LOCAL_SENT_LESS: boolean(own),
  /** The server has the count; the mail that is still to follow, if any, and the clean-up aren't done yet. */
  LOCAL_UPLOADED: any<{
    readonly mail: CountMail | null;
    /** It may have arrived. */
    readonly isMailSent?: boolean;
  } | null>(own),
  ...each(number(), ['MANUAL_LINES', 'MANUAL_LINES_UPDATED', 'MANUAL_PAGES', 'MANUAL_PAGES_ENTERED']),
  ...each(number(), ['SYSTEM_LINES', 'SYSTEM_LINES_UPDATED', 'SYSTEM_PAGES', 'SYSTEM_PAGES_ENTERED']),
  ...each(number(), ['PAGES', 'PAGES_ENTERED']),
  ...each(text(), ['TQ_LOC', 'NAME']),
  ...each(flag(), ['ONE_LOC_FLAG', 'OPTION_MAINT', 'ORDERS', 'PASS_THRU', 'RECEIPTS', 'SIX_DIGIT_CUST']),
  SPLIT_ORD_BY_SRC: flag(),
  ORDER_ITEM_LIMIT: number(),
  PART_IDENT_CD: text(),
  ...each(moments, ['PLAN_END_DATE', 'PLAN_START_DATE']),
  PLAN_NAME: text(),
  PLAN_OPTIONS: recordOf(() => PlanOptions, { allowNull: true, ...own }),
  /** By what the server offers to sort the items. */
  SORT_FIELDS: any<SortFields | null>(own),
  PLAN_TYPE: text({ convert: (type) => type.toUpperCase() }),
  QTY_PCT_DIFF: number(),
  ...each(text(), ['REPLEN', 'SEQ_OPI_ORDERS_BY', 'SORT_SEQUENCE_NAME', 'SHIP_TO_CUST_NO']),
  SORT_SEQUENCE: number(),
  ...each(text(), ['QUARN_SCAN_CD', 'STATUS', 'STOREROOM_CUSTOMER_NO', 'STOREROOM_NAME', 'STOREROOM_NO']),
  /** The team for which it was downloaded. */
  TEAM_ID: text(own),
  ...each(text(), ['TEAM_MEMBER_1', 'TEAM_MEMBER_2']),
  ...each(times, ['TIME_COMPLETED', 'TIME_CREATED', 'TIME_DELETED', 'TIME_DOWNLOADED', 'TIME_FINALIZED']),
  ...each(times, ['TIME_PRINTED', 'TIME_STARTED']),
  EMAIL_RECIPIENTS: any<readonly { readonly EMAIL: string }[]>({ ...passing, default: () => [] }),
  EMAIL_BODY: text(passing),
  EMAIL_CLOSE_COUNT: flag({ ...passing, default: true }),
  /** What the server answered to the count, as long as it isn't kept. */
  UPLOADED_ROWS: any<readonly object[] | null>(passing),
  USER_ID: text(passing),
}) {
  static override readonly source: Source = new LocalTableSource(this, 'COUNT_GROUPS');

  /** Its items came with its creation, and are kept where there is a place for them. */
  isJustCreated = false;
  readonly ITEMS = new Items(this);
  readonly ITEM_BARCODES = new ItemBarcodes(this.id as string);

  get IS_QUARN() {
    return this.PLAN_TYPE === PLAN.QUARN;
  }
  get IS_KEEP_FILL() {
    return this.IS_QUARN && this.QUARN_MODEL === QUARN_MODEL.KEEP_FILL;
  }
  get IS_PI_BELTING() {
    return this.PLAN_TYPE === PLAN.PI_BELTING;
  }
  get IS_PI_CONSIGNMENT() {
    return this.PLAN_TYPE === PLAN.PI_CONSIGNMENT;
  }
  get IS_INVENTORY_VALUATION() {
    return this.PLAN_TYPE === PLAN.INVENTORY_VALUATION;
  }

  get QUARN_MODEL() {
    return models[(this.ORDERS ? 'Y' : 'N') + this.REPLEN] ?? null;
  }

  /** The kind of count, as people read it. */
  get PLAN_TITLE() {
    return toProperCase(this.PLAN_TYPE).replace('Quarn', 'QUARN');
  }
  get TYPE_DISPLAY() {
    const model = modelNames[this.QUARN_MODEL ?? ''];
    return dashed(this.PLAN_TITLE, model);
  }

  get ALLOW_MANUAL_ITEMS() {
    return !!this.PLAN_OPTIONS?.HAS_MANUAL_SHEETS;
  }
  get USE_EMAIL() {
    return this.PASS_THRU || !!this.PLAN_OPTIONS?.HAS_EMAIL;
  }

  get ASSIGNED_TO_ME() {
    const mine = [user.userId, user.contactInfo?.employeenumber].filter((id) => !isEmpty(id)).map(String);
    const { ASSIGNED_USER_ID, ASSIGNED_USER_ID_2, ASSIGNED_EMP_ID_1, ASSIGNED_EMP_ID_2 } = this;
    const assigned = [ASSIGNED_USER_ID, ASSIGNED_USER_ID_2, ASSIGNED_EMP_ID_1, ASSIGNED_EMP_ID_2];
    return assigned.some((id) => mine.includes(id));
  }

  /** The person is one of those who use it here. */
  noteUser() {
    // Of whoever had it before earlier versions say nothing.
    const others = this.LOCAL_USERS ?? (this.LOCAL_COUNT_DOWNLOADED ? [''] : []);
    this.LOCAL_USERS = [...new Set([...others, user.userId ?? ''])];
  }

  /** It isn't the stock of another account: numbers of one account begin with the same six digits. */
  get #isOfAccount() {
    const [owner, account] = [this.SHIP_TO_CUST_NO, user.customerNo ?? ''];
    return !owner || !account || owner.slice(0, 6) === account.slice(0, 6);
  }

  /** Customers don't see what others count on the same device, unless the server lists it for them. */
  get isVisible() {
    return !user.isTqComUser || (!!this.LOCAL_USERS?.includes(user.userId!) && this.#isOfAccount);
  }

  /** Nor do they take away what anybody else may have counted. */
  get isRemovable() {
    return !user.isTqComUser || !!this.LOCAL_USERS?.every((id) => id === user.userId);
  }

  get PCT_COMPLETE() {
    return this.LINES ? (this.LINES_UPDATED / this.LINES) * 100 : 0;
  }

  get #changed() {
    return this.ITEMS.allRows.filter((item) => item.LOCAL_USER_UPDATED);
  }

  /** Whether anything was counted here that the server doesn't know. */
  hasLocalUpdates() {
    return this.#changed.length > 0;
  }

  get figuresToSend(): SentFigures {
    return Object.fromEntries(this.#changed.map(({ version, figures }) => [version, figures]));
  }

  fetchUploadData() {
    const createsOrder = this.USE_EMAIL ? this.EMAIL_CLOSE_COUNT : this.IS_QUARN;
    return {
      tqLoc: this.TQ_LOC,
      storeroomNo: this.STOREROOM_NO,
      groupId: this.GROUP_ID,
      planId: this.COUNT_PLAN_ID,
      ...pruneEmpty({
        createOrder: createsOrder ? 'Y' : null,
        planType: this.PLAN_TYPE,
        groupType: this.GROUP_TYPE,
      }),
      itemsArray: JSON.stringify(this.#changed.map((item) => item.fetchUploadData())),
    };
  }

  fetchEmailData(): CountMail {
    return {
      programId: this.COUNT_PLAN_ID,
      groupId: this.GROUP_ID,
      location: this.TQ_LOC,
      storeroom: this.STOREROOM_NO,
      customerNo: this.SHIP_TO_CUST_NO,
      emailTo: this.EMAIL_RECIPIENTS.map(({ EMAIL }) => EMAIL).join(';'),
      emailBody: this.EMAIL_BODY,
      closeCountGroup: this.EMAIL_CLOSE_COUNT ? 'Y' : 'N',
    };
  }
}

export interface GroupKey {
  readonly TQ_LOC: string;
  readonly GROUP_ID: string;
  readonly COUNT_PLAN_ID: string;
  readonly STOREROOM_NO: string;
}

/** By what a group is known, whoever downloaded it. */
export const keyOf = ({ TQ_LOC, GROUP_ID, COUNT_PLAN_ID, STOREROOM_NO }: GroupKey) =>
  [TQ_LOC, GROUP_ID, COUNT_PLAN_ID, STOREROOM_NO].join('_');
