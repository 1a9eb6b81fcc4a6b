import { serverRoots } from './request/server-roots';
import { send } from './request/transport';
import { session, user } from './session/current';

/** Who looks at a page, as the analytics service groups people. */
function userType() {
  if (user.isUldaUser) return 'ULDA user';
  if (user.isVirtualUser) return 'virtual branch';
  return user.isBranchUser ? 'branch assigned' : 'guest';
}

/** Read by the tag manager, where one is set up. */
function noteView(page: string, title: string) {
  const scope = globalThis as { dataLayer?: object[] };
  (scope.dataLayer ??= []).push({
    event: 'virtualPageView',
    page,
    title,
    virtualUrl: location.hash.slice(1),
    dimension1: userType(),
  });
}

/** Records that a page was seen or something was done, such as "Products/Detail"; nobody waits for it. */
export function trackEvent(name: string, linker: readonly unknown[] = []) {
  const page = `/${name.replace(/^\//, '').replaceAll(' ', '-')}`;
  noteView(page, name);
  void send({
    url: `${serverRoots.samRoot}torvekMobileAnalytics.trackPage`,
    method: 'POST',
    params: {
      pageName: page,
      linker,
      environment: session.isNative ? 'Native' : 'Browser',
      resolution: `${innerWidth}x${innerHeight}`,
    },
    timeout: 30_000,
  });
}
