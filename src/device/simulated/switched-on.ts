import { answersFrom } from './answers';
import { browserDisk } from './disk';
import { simulatedDevice } from './simulated-device';

const key = 'device';

/**
 * The simulated device, when the developer has asked for it in the page's address:
 * "?device=simulated", if need be with answers such as "&network=offline"; "?device=browser" ends it.
 * The choice outlives the page. The console finds the device as `simulatedDevice`, its hand changes answers.
 */
export function simulationInBrowser() {
  const query = new URLSearchParams(location.search);
  if (query.has('device')) localStorage.setItem(key, query.toString());
  const chosen = new URLSearchParams(localStorage.getItem(key) ?? '');
  if (chosen.get('device') !== 'simulated') return null;
  const device = simulatedDevice(answersFrom(chosen), browserDisk());
  return Object.assign(globalThis, { simulatedDevice: device }).simulatedDevice;
}
