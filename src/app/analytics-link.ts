import type { AnalyticsLink } from '../foundation/analytics';
import { operation } from '../data/request/operation';
import { request } from '../data/request/request';
import { user } from '../data/session/current';
import { silent } from '../data/session/silent';

const trackPage = operation({
  name: 'torvekMobileAnalytics.trackPage',
  options: { ...silent, mask: false },
});

export const analyticsLink: AnalyticsLink = {
  viewer() {
    if (user.isUldaUser) return 'e';
    if (user.isVirtualUser) return 'v';
    return user.isBranchUser ? 'b' : 'g';
  },
  report: (record) => void request(trackPage, { ...record, linker: JSON.stringify(record.linker) }),
};
