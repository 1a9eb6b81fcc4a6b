/*
 * Follows one visit from a page's settings through its trackViewConfig to the counter set by
 * countVisits, checking both when the counter is told and what it gets.
 */
import { expect, test } from 'vitest';
import { mount } from '../testing/mount';
import { bindings, Component, countVisits, define, type Visit } from './index';

test('a visit names the page and what it shows, once it is seen or when the page says so', async () => {
  class Page extends define(Component, {
    type: 'test_page',
    settings: { title: 'Supplier', location: '', supplier: 0, height: 10 },
  }) {
    static bindings = bindings<Page>({
      trackViewConfig: (me) => ({ linker: [me.getLocation(), '', null, me.getSupplier(), 3, 4, 5] }),
    });
  }
  const visits: Visit[] = [];
  countVisits((visit) => visits.push(visit));
  const page = mount(Page, { hidden: true });
  page.setLocation('0017');
  page.setSupplier(42);
  await new Promise(requestAnimationFrame);
  expect(visits).toEqual([]);
  page.setHidden(false);
  // Of '0017', '', null, 42, 3, 4 and 5 the empty ones fall out and the first four stay, so 5 is
  // cut; the category is the title, as the config names none.
  await expect.poll(() => visits).toEqual([{ category: 'Supplier', linker: ['0017', 42, 3, 4] }]);
  page.onTrackView();
  expect(visits.length).toBe(2);
  // The counter belongs to the module, so without this later visits would still land in this list.
  countVisits(() => {});
});
