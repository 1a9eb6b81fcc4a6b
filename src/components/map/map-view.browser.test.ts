/*
 * Mounts a real map in the browser and checks it through what a person meets: markers found by
 * their names, their positions on the screen, and the text of the window. Places are handed over
 * with setPlaces, and the map redraws and moves by itself, so results are polled for instead of
 * read at once. Pixel distances between markers stand in for the zoom level.
 */
import { afterEach, expect, test } from 'vitest';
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
  await page.viewport(800, 600);
  const map = mount(MapView, { height: 400, places: [place('Mill', 32, -97)] });
  const marker = (name: string) => page.getByRole('button', { name, exact: true });
  await expect.element(marker('Mill')).toBeVisible();
  // Places that change while the map is hidden only make a fit due; it is made up for once the map
  // is seen again.
  map.setHidden(true);
  map.setPlaces([
    place('Port', 32, -98),
    place('Mill', 32, -97),
    place('Quarry', 32, -95),
    place('Dam', 32, -94),
  ]);
  map.setHidden(false);
  const isInView = (name: string) => {
    const { top, left, bottom, right } = marker(name).element().getBoundingClientRect();
    const around = map.el.getBoundingClientRect();
    return top >= around.top && left >= around.left && bottom <= around.bottom && right <= around.right;
  };
  await expect.poll(() => isInView('Port') && isInView('Dam')).toBe(true);

  // The locator takes any link on the page, so a second window left open after the tap on Quarry
  // would fail here too.
  for (const name of ['Mill', 'Quarry']) {
    await userEvent.click(marker(name));
    await expect.element(page.getByRole('link')).toHaveTextContent(`About the ${name}`);
  }
});

test('whoever has come nearer stays there when the same places are read again, until there are others', async () => {
  const places = () => [place('Mill', 32, -97), place('Port', 32, -98)];
  const map = mount(MapView, { height: 400, places: places() });
  const marker = (name: string) => page.getByRole('button', { name, exact: true }).element();
  const left = (name: string) => marker(name).getBoundingClientRect().left;
  const apart = () => Math.round((left('Mill') - left('Port')) / 10);
  await expect.poll(apart).toBeGreaterThan(0);
  const before = apart();
  map.zoomBy(1);
  // One zoom level doubles all distances in pixels: markers 100 apart stand 200 apart afterwards.
  await expect.poll(apart).toBe(2 * before);
  // Until it has ended, the zoom would go on.
  await expect.poll(() => map.el.querySelector('.leaflet-zoom-anim')).toBe(null);
  // The places are new objects at the same points, so new markers replace the old. Once the old
  // one is gone the map has dealt with the change, and an unchanged distance means something.
  const old = marker('Mill');
  map.setPlaces(places());
  await expect.poll(() => old.isConnected).toBe(false);
  expect(apart()).toBe(2 * before);
  // The places now span 8 degrees of longitude instead of 1, so the map has to move out.
  map.setPlaces([...places(), place('Dam', 32, -90)]);
  await expect.poll(apart).toBeLessThan(before);
});

test('the window tells of everything at a point, where one marker covers the others, as it is by now', async () => {
  const port = place('Port', 32, -98);
  const map = mount(MapView, { height: 400, places: [place('Mill', 32, -97), port, place('Shop', 32, -97)] });
  await userEvent.click(page.getByRole('button', { name: 'Mill' }));
  const told = () => [...document.querySelectorAll('.bubble a')].map((each) => each.textContent);
  await expect.poll(told).toEqual(['About the Mill', 'About the Shop']);
  // Mill and Shop are gone, but the open window keeps its point and tells of Store, which stands
  // there now.
  map.setPlaces([port, place('Store', 32, -97)]);
  await expect.poll(told).toEqual(['About the Store']);
  map.setPlaces([port]);
  await expect.poll(told).toEqual([]);
});

afterEach(() => page.viewport(400, 800));

test('a map that ends while it still zooms and settles leaves no error behind', async () => {
  const map = mount(MapView, { height: 400, places: [place('Mill', 32, -97)] });
  await expect.element(page.getByRole('button', { name: 'Mill' })).toBeVisible();
  const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  map.zoomBy(1);
  // Long enough for the zoom to start, too short for it to end.
  await wait(100);
  map.setHeight(300);
  dispatchEvent(new Event('resize'));
  await new Promise(requestAnimationFrame);
  const errors: unknown[] = [];
  const note = (event: ErrorEvent) => errors.push(event.message);
  addEventListener('error', note);
  map.end();
  await wait(400);
  removeEventListener('error', note);
  expect(errors).toEqual([]);
});
