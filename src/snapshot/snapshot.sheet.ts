/*
 * Collects samples of the snapshot's cards and pages, and of the keys for reaching somebody, to be
 * looked at in different states. The data is fixed and stands here in full, so no sample needs a
 * reply from the server. Empty data is shown beside filled data where a card or page has to cope
 * with both.
 */
import { Account } from '../data/common/account';
import { reach } from '../components/displays/reach';
import { html } from '../foundation/component';
import { specimen, type Specimen } from '../foundation/testing/specimen';
import { InventoryCard, ReceivablesCard, ShippingCard } from './detail/cards';
import { AgreementPage } from './pages/agreement';
import { ReceivablesPage } from './pages/receivables';

/**
 * Without a profile, so the account pages have no name to show.
 */
const snapshot = { account: Account.local('TX13', '10000100'), data: {} };
/**
 * The keys need a handler, but pressing them does nothing here.
 */
const handler = () => {};
/**
 * One key is plain, one carries news and one is switched on, so a single row shows all three
 * looks.
 */
const keys = [
  { text: 'Map', icon: 'map-marker-alt', handler },
  { text: 'Alerts', icon: 'bell', news: 'Unread', handler },
  { text: 'Bookmark', icon: 'bookmark', isOn: true, handler },
] as const;
/**
 * Used for the month only; the year is left out of the sample.
 */
const shipped = { LINES_SHIPPED_MTD: 1204, ON_TIME_MTD: 97.44, MAX_MONTH: 'September' };

export default [
  {
    title: 'Ways to reach somebody',
    isWide: true,
    states: {
      rest: () => reach(html`13059 Technology Ln<br />Dallas, TX 75253`, keys),
      // A long name with a hyphen, to show how the text gets on beside the keys.
      long: () => reach('Bartholomew Smith-Featherstonehaugh, Industrial Park North', keys),
    },
  },
  specimen(
    'What an account owes',
    ReceivablesCard,
    { data: { ACCOUNT_STATUS_TOTAL_DUE: 12345.67, ACCOUNT_STATUS_BEYOND_TERMS: '250' } },
    { empty: { data: {} } },
    true,
  ),
  specimen('Shipments', ShippingCard, { data: { MTD: shipped } }, { empty: { data: {} } }, true),
  specimen('Stock of an account', InventoryCard, { data: { COMMITTED: 0, CONSIGNED: 1 } }, {}, true),
  specimen(
    'Receivables',
    ReceivablesPage,
    { snapshot, data: { ACCOUNT_STATUS_CURRENT: 1234567, ACCOUNT_STATUS_ACCOUNT_BALANCE: 1234567 } },
    { empty: { data: {} } },
    true,
  ),
  specimen('Agreement', AgreementPage, { snapshot, data: {} }, {}, true),
] satisfies Specimen[];
