import { device } from '../device/device';
import type { Stop } from '../device/abilities';

/** Calls back once, as soon as there is a connection again; answers how to wait no longer. */
export function onceOnline(step: () => unknown): Stop {
  const stop = device.network.watch(() => {
    if (!device.network.isOnline) return;
    stop();
    step();
  });
  return stop;
}
