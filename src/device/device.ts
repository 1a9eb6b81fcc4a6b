import type { Device, Stop } from './abilities';
import { browserDevice } from './browser-device';
import { nativeDevice } from './native/native-device';
import type { ShellPage } from './native/shell-page';
import { simulationInBrowser } from './simulated/switched-on';
import { temporary } from './temporary';

export type { Device } from './abilities';

/** The shell opens the page from its own files. */
const isWebPage = () => typeof location === 'undefined' || /^https?:$/.test(location.protocol);

/** Left out of what is delivered: there, a link could make a browser keep credentials as a device does. */
const maySimulate = import.meta.env.DEV || import.meta.env.VITE_SIMULATED_DEVICE === 'on';

/** What a browser gets from a server never runs inside the shell. */
const mayBeNative = maySimulate || import.meta.env.MODE === 'device';

function choose(): Device {
  if (mayBeNative && !isWebPage()) return nativeDevice(window as unknown as ShellPage);
  const simulated = maySimulate && typeof location !== 'undefined' ? simulationInBrowser() : null;
  return simulated ?? browserDevice();
}

/** The device that the application runs on. */
export let device = choose();

/** Puts another device in its place, as tests do; answers how to go back. */
export function useDevice(next: Device): Stop {
  const before = device;
  device = next;
  return temporary(() => {
    device = before;
  });
}
