/*
 * Checks a panel of three tabs by roles and measured places: how a tab is chosen, where the bar
 * stands and when it goes. Changes made by setters are followed by settle, so that the page is up
 * to date before it is measured.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Component, define, element } from '../component';
import { settle } from '../reactive';
import { mount } from '../testing/mount';
import { TabPanel } from './tab-panel';

class Tabs extends define(TabPanel, {
  type: 'test_tabs',
  eConfig: {
    home: element(Component, { title: 'Home', tab: { icon: 'home' } }),
    cart: element(Component, { title: 'Cart', tab: { icon: 'shopping-cart', badge: 2 } }),
    more: element(Component, { title: 'More', tab: { icon: 'bars', hasDot: true } }),
  },
}) {}

const selected = () => page.getByRole('tab', { selected: true }).element().textContent?.trim();

test('tabs are tapped and reached by arrows, and a tap on the open one is reported', async () => {
  const panel = mount(Tabs, { height: 400 });
  const again: unknown[] = [];
  panel.on('same_tab_tap', (_, tapped) => again.push(tapped));
  // The badge belongs to the name of the tab, hence "Cart 2".
  await page.getByRole('tab', { name: 'Cart 2' }).click();
  expect(panel.activeItem).toBe(panel.getCart());
  await page.getByRole('tab', { name: 'Cart 2' }).click();
  // The listener was there before the first tap, so a single entry shows that opening a page isn't
  // reported.
  expect(again).toEqual([panel.getCart()]);
  // From Cart to More and round to Home; arrows move only the keyboard, and Enter then opens the
  // page.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}');
  expect(selected()).toMatch(/^Cart/);
  await userEvent.keyboard('{Enter}');
  expect(selected()).toBe('Home');
});

test('the bar follows its pages, stands where it is told, and goes with the last but one', () => {
  const panel = mount(Tabs, { height: 400, bar: 'left' });
  const bar = panel.el.querySelector<HTMLElement>('[role=tablist]')!;
  const home = panel.getHome()!.el;
  expect(bar.getBoundingClientRect().right).toBeLessThanOrEqual(home.getBoundingClientRect().left);
  panel.setBar('bottom');
  panel.getHome()!.setTitle('Start');
  settle();
  expect(bar.getBoundingClientRect().top).toBeGreaterThanOrEqual(home.getBoundingClientRect().bottom);
  expect(bar.innerText).toContain('Start');
  panel.setMore(false);
  // With More gone and Cart hidden one tab is left, fewer than the two that hideTabsIfOne asks
  // for.
  panel.getCart()!.setHidden(true);
  settle();
  expect(bar.checkVisibility()).toBe(false);
});

test('tabs beside the pages all stay in sight in a low window', () => {
  const panel = mount(Tabs, { height: 180, bar: 'left' });
  const more = page.getByRole('tab', { name: 'More' }).element();
  expect(more.getBoundingClientRect().bottom).toBeLessThanOrEqual(panel.el.getBoundingClientRect().bottom);
});
