/*
 * Shows one set of five tabs with the bar below, beside and above the pages, with plain icons, a
 * number and a dot among them. At the top the tabs are options, which leave out their icons.
 */
import { Component, define, element } from '../component';
import { specimen } from '../testing/specimen';
import { TabPanel } from './tab-panel';

const Tabs = define(TabPanel, {
  type: 'sheet_tabs',
  settings: { height: 360 },
  eConfig: {
    home: element(Component, { title: 'Home', tab: { icon: 'home' } }),
    search: element(Component, { title: 'Search', tab: { icon: 'search' } }),
    cart: element(Component, { title: 'Cart', tab: { icon: 'shopping-cart', badge: 2 } }),
    order: element(Component, { title: 'Order', tab: { icon: 'box' } }),
    more: element(Component, { title: 'More', tab: { icon: 'bars', hasDot: true } }),
  },
});
/**
 * A longer title and a badge of four digits show how a tab copes with little room.
 */
const long = {
  cart: { title: 'Commandes en attente', tab: { icon: 'shopping-cart', badge: 1280 } },
} as const;

export default [
  specimen('Below the pages', Tabs, { height: 120 }, { long }, true),
  specimen('Beside the pages', Tabs, { bar: 'left', height: 380 }, { long }, true),
  specimen('Options of a page', Tabs, { bar: 'top', height: 120 }, { long }, true),
];
