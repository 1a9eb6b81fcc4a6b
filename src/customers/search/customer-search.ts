/*
 * Lays out the search for customers as two tabs, each with a search box above the bookmarks of its
 * kind. Nothing is searched here: a submitted text goes into a link, and the page behind that link
 * does the rest. The corporate tab is the local one with other texts, another handler and another
 * customer type.
 */
import { user } from '../../data/session/current';
import { SearchBox } from '../../components/fields/search-box';
import { bindings, Container, define, element } from '../../foundation/component';
import { Base64 } from '../../foundation/base64';
import { TabPanel } from '../../foundation/controls';
import { goToCustomerSearch } from '../links';
import { BookmarkList } from './bookmark-list';
import './customer-search.css';

/**
 * Makes the handler for one kind of account. The text travels in the link as Base64, so whoever
 * reads the link has to decode it before searching.
 */
const search = (type: 'local' | 'corp') => (text: string) =>
  goToCustomerSearch({ type, value: Base64.encode(text) }, { force: true });

/** Looks for accounts of branches; those that are bookmarked stand below. */
export class LocalSearch extends define(Container, {
  type: 'customer_page_local_search',
  settings: { title: 'Local', layout: 'fit' as const },
  eConfig: {
    searchBox: element(SearchBox, {
      docked: 'top',
      placeholder: 'Customer Account Name or Number',
      btnBarcode: null,
      handler: search('local'),
    }),
    bookmarks: element(BookmarkList, { customerType: 'LOCAL' }),
  },
}) {
  static css = 'customer-page-local-search';
}

/** The same for corporate accounts. */
export class CorpSearch extends define(LocalSearch, {
  type: 'customer_page_corp_search',
  settings: { title: 'Corporate' },
  eConfig: {
    searchBox: { placeholder: 'Corporate Customer Name', handler: search('corp') },
    bookmarks: { customerType: 'NATIONAL' },
  },
}) {}

/** Where staff look for customers; some teams have only local ones. */
export class CustomerSearch extends define(TabPanel, {
  type: 'customer_page_customer_search',
  settings: { bar: 'top' as const },
  eConfig: { local: element(LocalSearch), corporate: element(CorpSearch) },
}) {
  static css = 'paper';
  /**
   * Either flag is enough to take the corporate tab away; it shows only if both are unset.
   */
  static bindings = bindings<CustomerSearch>({ corporate: () => !user.isOSV && !user.isSPV });
}
