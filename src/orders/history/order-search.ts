/*
 * Holds what an order search consists of as validated records, and turns it into the flat fields
 * of a request. Whether days count is decided in hasDays alone: the validator of days and params
 * both ask it, so a span left over from another kind of search neither blocks the form nor gets
 * sent. Guests have a record of their own, with just a number and an address to validate.
 */
import { any, check, each, presence, record, text } from '../../data/record';
import type { Span } from '../../components/dates';
import { writeDate } from '../../foundation/date-pattern';
import { isMailAddress, plainMarks } from '../../foundation/text';
import { orderNumberIn } from '../records/order-number';

/** By what customers look for their orders. */
export const searchTypes = [
  { text: 'By Order Number', value: 'order-number' },
  { text: 'By Purchase Order', value: 'purchase-order' },
  { text: 'By Manufacturer / Part', value: 'manufacturer-number' },
  { text: 'By User', value: 'user-number' },
  { text: 'By Date Range', value: 'date-range' },
  { text: 'By Approval Status', value: 'approval-status' },
] as const;
/**
 * Follows from the list above, so a new kind is added there and a misspelt one doesn't compile.
 */
export type SearchType = (typeof searchTypes)[number]['value'];

export const approvalStatuses = [
  { text: 'All', value: '' },
  { text: 'Approved', value: 'AP' },
  { text: 'Denied', value: 'DN' },
  { text: 'Pending', value: 'PE' },
  { text: 'Emergency Order', value: 'EO' },
] as const;

/**
 * Both ends or neither: null and two null ends pass, a start without an end fails.
 */
const isComplete = (days: Span | null) => !days || !days.start === !days.end;
/**
 * The name 'FROM' gives FROM_MONTH, FROM_DAY and FROM_YEAR. Without a date all three are still
 * there, as empty strings.
 */
const partsOf = (date: Date | null | undefined, name: string) => ({
  [`${name}_MONTH`]: date ? writeDate(date, 'n') : '',
  [`${name}_DAY`]: date ? writeDate(date, 'j') : '',
  [`${name}_YEAR`]: date ? writeDate(date, 'Y') : '',
});

/** What a customer wants to see of their own orders. */
export class OrderSearch extends record('order search', {
  searchType: text({ default: 'order-number' }),
  ORDER_SEARCH_OCN: text({
    validators: [
      check(
        (number, search) => !number || !search.ORDER_SEARCH_PO,
        'Please enter either an Order Number or a Purchase Order Number',
      ),
    ],
  }),
  ...each(text(), ['ORDER_SEARCH_PO', 'ORDER_SEARCH_PART', 'searchUser', 'approvalStatus']),
  /** A part or a user is looked for within days. */
  isByDate: any<boolean>({ default: false }),
  days: any<Span | null>({
    validators: [
      check((days, search) => !search.hasDays || isComplete(days), 'Please enter a complete date range'),
    ],
  }),
  /** "A" orders and quotes, "O" orders, "Q" quotes, "W" unfinished. */
  ORDER_SEARCH_TYPE: text({ default: 'A' }),
  /** "O" open, "C" closed, "B" both. */
  ORDER_SEARCH_STATUS: text({ default: 'B' }),
}) {
  /**
   * A tick left in isByDate counts only for the two kinds named here: 'purchase-order' stays false
   * with it, and 'date-range' is true without it.
   */
  get hasDays(): boolean {
    const { searchType } = this;
    const mayHave = searchType === 'manufacturer-number' || searchType === 'user-number';
    return searchType === 'date-range' || (mayHave && this.isByDate);
  }

  /** As the server reads it. */
  get params() {
    // Where days don't count, both ends become null and all date fields below are sent empty,
    // though the record may still hold a span.
    const { start, end } = (this.hasDays && this.days) || { start: null, end: null };
    return {
      searchType: this.searchType,
      ORDER_SEARCH_OCN: orderNumberIn(this.ORDER_SEARCH_OCN),
      ORDER_SEARCH_PO: plainMarks(this.ORDER_SEARCH_PO),
      ORDER_SEARCH_PART: plainMarks(this.ORDER_SEARCH_PART),
      searchUser: this.searchUser,
      approvalStatus: this.approvalStatus,
      dateFrom: start ? writeDate(start, 'Y-m-d') : '',
      dateTo: end ? writeDate(end, 'Y-m-d') : '',
      ...partsOf(start, 'FROM'),
      ...partsOf(end, 'TO'),
      ORDER_SEARCH_TYPE: this.searchType === 'approval-status' ? 'W' : this.ORDER_SEARCH_TYPE,
      ORDER_SEARCH_STATUS: this.ORDER_SEARCH_STATUS,
    };
  }
}

/** What a search begins with, such as only open quotes. */
export type Codes = Partial<Pick<OrderSearch['$values'], 'ORDER_SEARCH_TYPE' | 'ORDER_SEARCH_STATUS'>>;

/** By what a guest finds a single one. */
export class GuestOrderSearch extends record('guest order search', {
  ORDER_SEARCH_OCN: text({ validators: [presence('Order number is required')] }),
  ORDER_SEARCH_EMAIL: text({
    validators: [
      presence('Email address is required'),
      check((address) => isMailAddress(address), 'Email address is not valid'),
    ],
  }),
}) {}
