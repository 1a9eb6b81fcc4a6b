import { device } from '../device/device';
import type { Stop } from '../device/abilities';

/** Calls back once there is a connection again, never while it is there; answers how to wait no longer. */
export function onceOnline(step: () => unknown): Stop {
  if (device.network.isOnline) return () => {};
  const stop = device.network.watch(() => {
    if (!device.network.isOnline) return;
    stop();
    step();
  });
  return stop;
}
