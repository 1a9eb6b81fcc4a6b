import { expect, test } from 'vitest';
import type { BrowserOptions, Device } from '../device/abilities';
import { device, useDevice } from '../device/device';
import { showDirections, type Destination } from './directions';

const plant = { latitude: 32.5, longitude: 0 };
const inWindow = { features: { location: false, closebuttoncaption: 'Done' } };
const map = 'https://maps.example/maps';

test.each<[string, Device['info']['platform'], string | null, Destination, string, BrowserOptions]>([
  [
    'its older package',
    'Android',
    'com.google.android.maps',
    plant,
    `${map}?daddr=32.5,0`,
    { isSystem: true },
  ],
  ['no application', 'Android', null, plant, `${map}?daddr=32.5,0`, inWindow],
  ['its application', 'iOS', 'comgooglemaps://', plant, 'comgooglemaps://?daddr=32.5,0', { isSystem: true }],
  ["the device's own maps", 'iOS', null, plant, 'maps://?daddr=32.5,0', { isSystem: true }],
  [
    'an address alone',
    'Android',
    null,
    'Mill & Gin  #4, Waco',
    `${map}?q=Mill+%26+Gin+%234%2C+Waco`,
    inWindow,
  ],
])('directions with %s on %s', async (_what, platform, installed, to, address, options) => {
  const opened: unknown[] = [];
  useDevice({
    ...device,
    info: { ...device.info, platform },
    apps: { isInstalled: async (identifier) => identifier === installed },
    browser: {
      open(...given) {
        opened.push(given);
        return null;
      },
    },
  });
  await showDirections(to);
  // Comparing the whole list also shows that the browser was opened exactly once.
  expect(opened).toEqual([[address, options]]);
});
