/*
 * Lists the fixed kinds of sales figures and periods that dashboards can show. Both lists are
 * DataMaps, so a row is found by any of its fields, whatever the capitals. Values may repeat
 * between rows, and then the first row answers, which makes the order of the rows matter.
 */
import { each, record, text } from '../record';
import { DataMap } from './data-map';

/**
 * Each field declared here can be searched, category included: a lookup of "GP" finds the row with
 * that id, since it stands before GP%, whose name is also GP.
 */
export class SalesDataType extends record('sales data type', {
  ...each(text(), ['id', 'display', 'category', 'name', 'subName']),
}) {}

export class TimeSpan extends record('time span', { ...each(text(), ['id', 'name', 'altName']) }) {}

/**
 * Spread into the rows, so that the spelling of a category is kept in one place.
 */
const performance = { category: 'performance' };
const insight = { category: 'insight' };

/** What the sales dashboards show, by the codes and names that servers and routes use. */
export const SalesDataTypes = new DataMap(SalesDataType, [
  { id: 'S', display: 'Sales', ...performance, name: 'Sales' },
  { id: 'GP', display: 'GP$', ...performance, name: 'GP$' },
  { id: 'GP%', display: 'GP%', ...performance, name: 'GP' },
  { id: 'U', display: 'Unbilled', ...performance, name: 'Unbilled' },
  { id: 'AD', display: 'Avg. Daily', ...performance, name: 'Avg Daily' },
  { id: 'OO', display: 'Orders Open', ...insight, name: 'Orders', subName: 'Open' },
  { id: 'OB', display: 'Orders Created', ...insight, name: 'Orders', subName: 'Created' },
  { id: 'QO', display: 'Quotes Open', ...insight, name: 'Quotes', subName: 'Open' },
  { id: 'QC', display: 'Quotes Conversion Rate', ...insight, name: 'Quotes', subName: 'Conversion Rate' },
  { id: 'QB', display: 'Quotes Created', ...insight, name: 'Quotes', subName: 'Created' },
  { id: 'PO', display: 'Open PO Lines', ...insight, name: 'PO Lines', subName: 'Open' },
  { id: 'PS', display: 'Sent PO Lines', ...insight, name: 'PO Lines', subName: 'Sent' },
]);

/**
 * "daily" finds the first row through its id; a period not listed, such as "WEEKLY", gives null
 * from get and false from has.
 */
export const TimeSpans = new DataMap(TimeSpan, [
  { id: 'DAILY', name: 'Daily', altName: 'DAILY' },
  { id: 'MTD', name: 'MTD', altName: 'MTD' },
  { id: 'YTD', name: 'YTD', altName: 'YTD' },
]);
