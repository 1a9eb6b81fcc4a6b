import { type AnalyticsLink, startAnalytics, trackVisit } from '../foundation/analytics';
import type { Visit } from '../foundation/component';
import { whenIdle } from '../foundation/idle';
import { request } from '../data/request/request';
import { serverRoots } from '../data/request/server-roots';
import { user } from '../data/session/current';
import { unnoticed } from '../data/session/silent';
import * as server from './operations';

const link: AnalyticsLink = {
  viewer() {
    if (user.isUldaUser) return 'e';
    if (user.isVirtualUser) return 'v';
    return user.isBranchUser ? 'b' : 'g';
  },
  async report(record) {
    // What the page itself asks for goes first.
    await whenIdle();
    void request(server.trackPage, { ...record, linker: JSON.stringify(record.linker) }, unnoticed);
  },
};

/** Counts what people see and do from now on, and what they have seen before. */
export function startCounting(seen: readonly Visit[]) {
  startAnalytics(link, serverRoots.appRoot);
  seen.forEach(trackVisit);
}
