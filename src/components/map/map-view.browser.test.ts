import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { html } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { MapView, type Place } from './map-view';

const place = (name: string, latitude: number, longitude: number): Place => ({
  name,
  latitude,
  longitude,
  content: () => html`<a href="#mill">About the ${name}</a>`,
});

test('all places are in view once somebody sees the map, and one window tells of the last one tapped', async () => {
  const map = mount(MapView, { hidden: true, height: 400, places: [place('Mill', 32.8, -96.8)] });
  const marker = (name: string) => page.getByRole('button', { name, exact: true });
  await expect.poll(() => map.el.querySelectorAll('.pin').length).toBe(1);
  map.setPlaces([place('Mill', 32.8, -96.8), place('Quarry', 31.6, -95.2)]);
  map.setHidden(false);
  const isInView = (name: string) => {
    const { top, left, bottom, right } = marker(name).element().getBoundingClientRect();
    const around = map.el.getBoundingClientRect();
    return top >= around.top && left >= around.left && bottom <= around.bottom && right <= around.right;
  };
  await expect.poll(() => isInView('Mill') && isInView('Quarry')).toBe(true);

  await userEvent.click(marker('Mill'));
  await userEvent.click(marker('Quarry'));
  await expect.poll(() => map.el.querySelectorAll('.bubble:not(.leaflet-fade-anim)').length).toBe(1);
  await expect.element(page.getByRole('link')).toHaveTextContent('About the Quarry');
});
