/*
 * Describes what lists of transactions can be filtered and sorted by, together with the input for
 * each field and the name the server knows it under. Most of the work lies in OrdersFilter, whose
 * `omType` and `orderSubTask` are computed from other fields instead of being entered. Inputs that
 * offer customers or representatives find the location by going up to the ModelInput around them
 * and reading `tqLoc` from its model.
 */
import { addDays } from '../../components/dates/calendar';
import type { Span } from '../../components/dates';
import { daysBetween } from '../../components/dates/days-filter';
import { BranchAccountRep, Checkbox, Radio, Select, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { ModelInput } from '../../components/panels/model-input';
import { SortList } from '../../components/sorting';
import { any, flag, record, text } from '../../data/record';
import { user } from '../../data/session/current';
import { Bound, bound, type Component, element } from '../../foundation/component';
import { ORDER_TYPE, statuses } from '../kinds';
import { orderNumberIn } from './order-number';

/**
 * Counts from the moment of the call, so a negative number reaches back and a positive one ahead.
 */
const inDays = (days: number) => addDays(new Date(), days);

/** What began in the last weeks, counted from whatever day the list is loaded on: a page may stay open for days. */
const lately = (): Span => ({
  // Being getters, both ends are worked out at each read: on 31 May the span runs from 16 April to
  // 1 June, and a day later both have moved on by one. Copying the span with a spread would fix
  // the dates at that moment.
  get start() {
    return inDays(-45);
  },
  get end() {
    return inDays(1);
  },
});

/** Sent under a name of the server's. */
const sentAs = (property: string) => ({ isFilter: true, filterConfig: { property } });
/**
 * `more` can add to or replace what `sentAs` gives, as the order number does with its `serialize`,
 * but not the input, which is set last. The label doubles as placeholder.
 */
const typed = (label: string, property: string, more = {}) =>
  text({ ...sentAs(property), ...more, inputConfig: element(Text, { label, placeholder: label }) });

/** For inputs that offer what the location has whose transactions are filtered. */
const there = <T>(get: (tqLoc: string) => T) =>
  new Bound<T>((me) => get((me as Component).up(ModelInput)?.getModel()?.get('tqLoc') ?? ''));

/** Which transactions of a location are listed. */
export class OrdersFilter extends record('orders filter', {
  tqLoc: text({ persist: false }),
  orderType: text({
    ...sentAs('OM_ORDER_SRCH_ORDERS_OR_QUOTES'),
    // Shippers are asked for by `omType`.
    serialize: (type) => (type === ORDER_TYPE.SHIPPER ? null : type),
    inputConfig: element(Radio, {
      title: 'Type',
      options: [
        { text: 'Orders', value: ORDER_TYPE.ORDER },
        { text: 'Quotes', value: ORDER_TYPE.QUOTE },
        { text: 'Orders & Quotes', value: 'B' },
        { text: 'Shippers', value: ORDER_TYPE.SHIPPER },
      ],
    }),
  }),
  orderStatus: text({
    ...sentAs('OM_ORDER_SRCH_STATUS'),
    inputConfig: element(Select, {
      label: 'Status',
      placeholder: 'Select Status',
      options: [...statuses, { text: 'All Orders', value: '' }],
    }),
  }),
  excludeStatus: flag({
    ...sentAs('OM_ORDER_SRCH_STATUS_EXCLUDE'),
    inputConfig: element(Checkbox, { label: 'Exclude Status' }),
  }),
  nextSteps: text({
    ...sentAs('OM_ORDER_SRCH_ACTION'),
    inputConfig: element(Radio, {
      title: 'Next Steps',
      clearable: true,
      options: [
        { text: 'Source It', value: 'SR' },
        { text: 'Ship It', value: 'SH' },
      ],
    }),
  }),
  dateRange: {
    ...daysBetween('Order Date', 'OM_OTHER_DATE_LO', 'OM_OTHER_DATE_HI', 'm/d/Y'),
    default: lately,
  },
  customerNo: text({
    ...sentAs('OM_ORDER_SRCH_CUSTOMER'),
    inputConfig: element(fastFind.Customer, {
      label: 'Customer',
      localPlaceholder: 'Select Customer',
      selType: null,
      tqLoc: there((tqLoc) => tqLoc),
    }),
  }),
  currentAccountRep: text({
    ...sentAs('OM_ORDER_SRCH_CURR_ACCOUNT_REP'),
    inputConfig: element(BranchAccountRep, {
      label: 'Account Rep',
      placeholder: 'Select Account Rep',
      clearable: true,
      tqLoc: there((tqLoc) => (user.isTeam ? '' : tqLoc)),
      hidden: bound(() => user.isTeam),
    }),
  }),
  customerPoNo: typed('Customer PO', 'OM_ORDER_SRCH_CPO'),
  customerStockNo: typed('CSN', 'OM_ORDER_SRCH_CSN'),
  orderCtlNo: typed('OCN', 'OM_ORDER_SRCH_OCN', { serialize: orderNumberIn }),
  omType: {
    ...text({ isFilter: true, persist: false }),
    // Complements `serialize` of `orderType`: for shippers that field is sent as null and this one
    // says "Shipper", while orders, quotes or "B" for both go out as they are with "OCN" here.
    // Changing one without the other would lose the distinction.
    compute: (filter) => (filter.get('orderType') === ORDER_TYPE.SHIPPER ? 'Shipper' : 'OCN'),
  },
  orderSubTask: {
    ...text({ ...sentAs('OM_ORDER_SUBTASK'), persist: false }),
    // Follows the choice in `nextSteps`, which is also sent under its own name: "SH" gives
    // "SHIPIT" and "SR" gives "SOURCEIT". A cleared choice finds no entry and becomes an empty
    // string.
    compute: (filter) => ({ SH: 'SHIPIT', SR: 'SOURCEIT' })[filter.get('nextSteps') as string] ?? '',
  },
}) {}

/**
 * The values are names of order fields, and the default has to be one of those offered: due date,
 * earliest first.
 */
export class OrdersSort extends record('orders sort', {
  sort: any({
    default: { property: 'DUE_DATE', direction: 'ASC' },
    isSort: true,
    inputConfig: element(SortList, {
      fields: [
        { text: 'Due Date', value: 'DUE_DATE' },
        { text: 'Customer', value: 'CUSTOMER_NAME' },
        { text: 'Price', value: 'EXTENDED_PRICE' },
        { text: 'Order Date', value: 'ORDER_DATE' },
      ],
    }),
  }),
}) {}

/**
 * No date pattern is passed here, unlike in the other two filters, so these dates are written in
 * whatever way `daysBetween` does by itself.
 */
export class CorporateOrdersFilter extends record('corporate orders filter', {
  dateRange: { ...daysBetween('Creation Date', 'dateFrom', 'dateTo'), default: lately },
}) {}

/**
 * Shares the span of `lately` with the other filters, but sends it under this list's own names as
 * month, day and year.
 */
export class VendorPosFilter extends record('vendor POs filter', {
  dateRange: {
    ...daysBetween('Creation Date', 'LS_SCH_CREATION_DATE_FROM', 'LS_SCH_CREATION_DATE_TO', 'm/d/Y'),
    default: lately,
  },
}) {}
