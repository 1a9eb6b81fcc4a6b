/*
 * Builds sample screens of a list for a specimen sheet, each an entry with a title and a function
 * that draws it. Nothing is created until that function runs: it makes a store and a list, puts
 * the list into the page and then lets the entry bring it into the wanted state. The sample rows
 * are shared by the entries, while each call gets its own store and list.
 */
import { number, record, text } from '../../data/record';
import { Store } from '../../data/store';
import { create, define, html } from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { List } from './list';

const Branch = record('sheet_branch', { name: text(), region: text(), sales: number() });
type Branch = InstanceType<typeof Branch>;

/**
 * Positions 0 and 3 become 'DCs', the others 'Branches'; sales fall from 38204 to 24449, so the
 * rows already stand in the descending order the column header names.
 */
const data = ['Ridgeport', 'Millbrook', 'Eastfield', 'Port Alden', 'Stonebridge', 'Harrow Junction'].map(
  (name, at) => ({ name, region: at % 3 ? 'Branches' : 'DCs', sales: 38204 - at * 2751 }),
);

class Branches extends define(List<Branch>, {
  type: 'sheet_branches',
  settings: {
    swipeActions: [
      { text: 'Edit', icon: 'pencil-alt', handler: () => {} },
      {
        text: 'Delete',
        icon: 'trash-alt',
        kind: 'stop',
        when: ({ name }) => name !== 'Ridgeport',
        handler: () => {},
      },
      { text: 'Set Default', icon: 'check', kind: 'go', handler: () => {} },
    ],
  },
  eConfig: {
    options: {
      options: [
        { value: 'D', text: 'Daily' },
        { value: 'M', text: 'MTD' },
      ],
      value: 'M',
      display: 'As of 03/14/2025',
    },
    columnHeader: {
      headers: [
        { text: 'LOCATION', sort: 'name' },
        { text: 'AMOUNT', sort: 'sales', isEnd: true },
      ],
      sorter: { property: 'sales', direction: 'DESC' },
    },
    pullRefresh: true,
  },
}) {
  protected override row({ name, sales }: Branch) {
    return html`<span class="name">${name}</span><span class="amount end">${sales}</span>`;
  }
  /**
   * The list gathers equal regions under one heading, placed where the first such record stands:
   * Ridgeport and Port Alden come under 'DCs', then the other four.
   */
  protected override groupOf({ region }: Branch) {
    return region;
  }
}

/**
 * Never settles, so a load from it stays under way.
 */
const endless = { load: () => new Promise<never>(() => {}) };

/**
 * A given `store` replaces the default whole: `{}` has no rows at all.
 */
const shown =
  (more: (list: Branches) => void = () => {}, store: object = { data }) =>
  () => {
    const list = create(Branches, { store: new Store({ model: Branch, ...store }) });
    list.el.style.cssText = 'position: fixed; inset: 0';
    document.body.append(list.el);
    more(list);
  };

export default [
  { title: 'List with options, headers and groups', screen: shown() },
  {
    title: 'List, loading again, one row chosen',
    screen: shown(
      (list) => {
        // Comes before the selection, whose update redraws the rows; while selection is disabled
        // they carry no mark.
        list.setDisableSelection(false);
        list.setSelected(list.getStore()!.rows[2]!);
        void list.getStore()!.load();
      },
      {
        data: [{ ...data[0], name: 'Harrow Junction Distribution Center, North Yard' }, ...data],
        source: endless,
      },
    ),
  },
  { title: 'List, first load', screen: shown((list) => void list.getStore()!.load(), { source: endless }) },
  { title: 'List, nothing there', screen: shown(undefined, {}) },
  {
    title: 'List, swiped',
    screen: shown((list) => {
      const open = () =>
        list.el.querySelectorAll<HTMLElement>('.swiped')[1]!.style.setProperty('--open', '300px');
      setTimeout(open, 100);
    }),
  },
  {
    title: 'List, pulled down',
    screen: shown((list) => {
      list.getPullRefresh()!.setWasPulled(true);
      // Months count from 0, so 2 is March.
      list.getPullRefresh()!.setLastUpdated(new Date(2025, 2, 14, 15, 5));
      list.getPullRefresh()!.el.style.setProperty('--pulled', '64px');
    }),
  },
] satisfies Specimen[];
