/*
 * Checks dashboard cards and an address display in a real browser: how a figure is written and
 * toned, which taps and swipes a card reports, and what an address leaves out. Events are
 * collected in one array in the order in which they come, so that one too many fails a test as
 * much as a wrong one.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { drag } from '../../foundation/testing/drag';
import { mount } from '../../foundation/testing/mount';
import { Address } from '../../data/common/address';
import { AddressDisplay } from '../displays/displays';
import { refresh, TemplateDisplay } from './dashboard-widget';
import { InfoDisplay, type Figure } from './figures';

// Each row has a figure, its text and its tone. A 0 is a value and is shown, while null reads N/A.
// Under BEYOND TERMS only an amount above zero is bad, so the one in brackets and the one with a
// minus stay neutral.
test.each<[Figure, string, string]>([
  [{ value: 1204.6, format: 'money', symbol: '$' }, '$1,205', ''],
  [{ value: 34.86, format: 'percent', symbol: '%', symbolAt: 'right' }, '34.9%', ''],
  [{ value: 0 }, '0', ''],
  [{ value: null }, 'N/A', 'soft'],
  [{ value: 'ACTIVE', format: 'status' }, 'ACTIVE', 'good'],
  [{ value: 'CLOSED', format: 'status' }, 'CLOSED', 'bad'],
  [{ value: '1,250.00', label: 'BEYOND TERMS' }, '1,250.00', 'bad'],
  [{ value: '(1,250.00)', label: 'BEYOND TERMS' }, '(1,250.00)', ''],
  [{ value: '0', label: 'BEYOND TERMS' }, '0', ''],
  [{ value: '-40', label: 'BEYOND TERMS' }, '-40', ''],
])('the figure %j reads %s, %s', (figure, text, tone) => {
  const { el } = mount(InfoDisplay, { rows: [[figure]] });
  const shown = el.querySelector('.figure')!;
  expect([shown.textContent.trim(), shown.className.replace('figure', '').trim()]).toEqual([text, tone]);
});

test('a card tells a tap on itself from one on its buttons', async () => {
  const card = mount(TemplateDisplay, {
    widgetTitle: 'Activities',
    btnAction: refresh,
    footerLink: 'VIEW ALL',
  });
  const heard: string[] = [];
  for (const event of ['widget_tap', 'refresh_tap', 'footer_link_tap'] as const)
    card.on(event, () => heard.push(event));
  await userEvent.click(page.getByRole('heading'));
  await userEvent.click(page.getByRole('button', { name: 'Refresh' }));
  await userEvent.click(page.getByRole('button', { name: 'VIEW ALL' }));
  // The clicks on the two buttons bubble up to the card as well, and still three clicks make no
  // more than three events.
  expect(heard).toEqual(['widget_tap', 'refresh_tap', 'footer_link_tap']);
});

test('a card is tapped with the keyboard too, and a swipe is no tap', async () => {
  const card = mount(TemplateDisplay, { widgetTitle: 'Activities', data: '14 open' });
  card.el.style.minBlockSize = '200px';
  const heard: unknown[] = [];
  card.on('widget_tap', () => heard.push('tap'));
  card.on('widget_swipe', (_card, way: string) => heard.push(way));
  await userEvent.tab();
  await userEvent.keyboard('{Enter}');
  await drag(card.el, { x: 90 });
  // 20 is less than the 60 that a swipe needs, so this drag adds nothing to the list.
  await drag(card.el, { x: -20 });
  await userEvent.dragAndDrop(card.el, card.el, {
    sourcePosition: { x: 150, y: 40 },
    targetPosition: { x: 20, y: 40 },
  });
  await userEvent.click(document.body, { position: { x: 5, y: 5 } });
  expect(heard).toEqual(['tap', 'right', 'left']);
});

test('an address leaves out what it lacks', () => {
  const data = new Address({ CITY: 'Ridgeport', POSTAL_CODE: '30318', PHONE: '5550140031', PHONE_EXT: ' ' });
  const lines = Array.from(mount(AddressDisplay, { data }).el.children, (line) => line.textContent);
  // The extension is a single blank and counts as lacking, whereas the country is shown although
  // the record was given none.
  expect(lines).toEqual(['United States', 'Ridgeport, 30318', '(555) 014-0031']);
});
