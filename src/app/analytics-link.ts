import type { AnalyticsLink } from '../foundation/analytics';
import { request } from '../data/request/request';
import { user } from '../data/session/current';
import { unnoticed } from '../data/session/silent';
import * as server from './operations';

export const analyticsLink: AnalyticsLink = {
  viewer() {
    if (user.isUldaUser) return 'e';
    if (user.isVirtualUser) return 'v';
    return user.isBranchUser ? 'b' : 'g';
  },
  report: (record) =>
    void request(server.trackPage, { ...record, linker: JSON.stringify(record.linker) }, unnoticed),
};
