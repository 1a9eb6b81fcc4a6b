/*
 * Declares the server operations behind an account's snapshot. loadSnapshot calls either the local
 * or the national operation for the whole account, and the makers in parts.ts call the others when
 * one side is opened. An operation sets the parameters it requires, the message for a failure
 * where it has one, and in shows the kinds of change that concern its data. The savings page is
 * given its operation for that reason, so it reads again after a change to savings is told.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';

/**
 * Two lists of one name each, for a customer number and a national number, where the other
 * operations have a single flat list.
 */
const number = [['CUSTOMER_NO'], ['NATL_ACCT_NO']] as const;
/**
 * With 'inventory' the message reads "Unable to load the customer's inventory data."
 */
const failed = (what: string) => ({ failureMessage: `Unable to load the customer's ${what} data.` });
const noSnapshot = { failureMessage: 'Unable to retrieve the customer data. Please try again later' };

/** What the server tells of an account: everything at once, and one side of it after the other. */
export const customerData = service({
  local: operation({
    name: 'torvekMobileCustomer.CustomerData',
    shows: ['orders'],
    required: ['custNo'],
    options: noSnapshot,
  }),
  national: operation({
    name: 'torvekMobileCustomer.CorpData',
    shows: ['orders'],
    required: ['NATL_ACCT_NO'],
    options: noSnapshot,
  }),
  receivables: operation({
    name: 'torvekMobileCustomer.aRDetailInfo',
    shows: [],
    required: number,
    options: failed('accounts receivable'),
  }),
  shipping: operation({
    name: 'torvekMobileCustomer.shipPerformanceDetail',
    shows: [],
    required: number,
    options: failed('shipping performance'),
  }),
  inventory: operation({
    name: 'torvekMobileCustomer.customerConsignedCommittedDetail',
    shows: [],
    required: number,
    options: failed('inventory'),
  }),
  agreement: operation({
    name: 'torvekMobileCustomer.agreementInfoDetail',
    shows: [],
    required: number,
    options: failed('agreement'),
  }),
  savings: operation({
    name: 'torvekMobileCustomer.vasDetailInfo',
    shows: ['savings'],
    required: number,
    options: failed('cost savings'),
  }),
});

/** Those who look after a national account. */
export const accountTeam = operation({
  name: 'torvekMobileCustomer.corpCustomerContacts',
  shows: [],
  required: ['TQ_LOC', 'NATL_ACCT_NO'],
  rows: 'corpCustContacts',
});
/**
 * Requires the location together with the customer number, so a national number alone doesn't meet
 * it.
 */
export const salesByGroup = operation({
  name: 'torvekMobileCustomer.customerProductSalesByGroup',
  shows: [],
  required: ['TQ_LOC', 'CUSTOMER_NO'],
});

/** What waits for somebody to read it. */
export const waiting = service({
  alerts: operation({
    name: 'AlertsManagement.AlertCounts',
    shows: ['alerts'],
    rights: ['AM_ALERTS_UPD'],
    options: { failureMessage: 'There was a problem loading the alert count.' },
  }),
});
