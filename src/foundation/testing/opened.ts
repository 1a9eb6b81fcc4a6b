import { type Link, route, router } from '../router';

const opened: unknown[] = [];
const known = new Set<Link<any, any>>();

/** The addresses that are opened by these links from now on, in place of their pages. */
export function noteOpened(...links: readonly Link<any, any>[]): readonly unknown[] {
  opened.length = 0;
  for (const each of links) {
    if (known.has(each)) continue;
    known.add(each);
    // Another test may have brought the page.
    router.routes.unshift(route(each, { page: async (address: object) => (opened.push(address), null) }));
  }
  return opened;
}
