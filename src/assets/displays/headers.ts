/*
 * Builds the headings of record pages from functions that are looked up by kind and then by part,
 * each taking a record of just its kind. Both levels are optional, so whoever looks one up must be
 * ready to find none.
 */
import { facts } from '../../components/displays/labelled';
import { html, type Content } from '../../foundation/component';
import type { KindName, RecordOf } from '../kinds';

type Part = '' | 'location' | 'tag';
type Headers = {
  readonly [Name in KindName]?: { readonly [Each in Part]?: (record: RecordOf<Name>) => Content };
};

/**
 * The words share one heading: 'S1' and 'Depot' become 'S1 - Depot'.
 */
const title = (...words: string[]) => html`<h2 class="section name">${words.join(' - ')}</h2>`;
/**
 * An empty text counts as missing, just as null does, while the text '0' is shown.
 */
const orNone = (text: string) => text || 'N/A';

/** What stands above the buttons of a record's page, and on the pages about its location and its tag. */
export const headers: Headers = {
  sites: {
    '': ({ SITE_ID, SITE_NAME, CUSTOMER_SITE_ID, SITE_DESCRIPTION, CUSTOMER_NAME }) =>
      html`${title(SITE_ID, SITE_NAME)}${facts([
        ['Customer Site ID', orNone(CUSTOMER_SITE_ID)],
        ['Description', orNone(SITE_DESCRIPTION)],
        ['Customer', orNone(CUSTOMER_NAME)],
      ])}`,
  },
  machines: {
    '': ({ CUST_MACHINE_ID, MACHINE_DESCR, SERIAL_NO, MODEL_NO, CUST_STOCK_NBR }) =>
      html`${title(CUST_MACHINE_ID, MACHINE_DESCR)}${facts([
        ['Serial Number', orNone(SERIAL_NO)],
        ['Model Number', orNone(MODEL_NO)],
        ['Customer Part Number', orNone(CUST_STOCK_NBR)],
      ])}`,
  },
};
