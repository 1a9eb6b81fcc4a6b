/*
 * Names two operations, one declared as changing nothing, the other as showing nothing.
 */
import { operation } from '../data/request/operation';

export const trackPage = operation({ name: 'torvekMobileAnalytics.trackPage', changes: [] });
export const checkDeviceCompatibility = operation({
  name: 'TorvekMobileInventory.CheckDeviceCompatibility',
  shows: [],
});
