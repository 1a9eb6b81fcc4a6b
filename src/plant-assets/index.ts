import { route, router } from '../foundation/router';
import { goToSites } from './links';
import { seesSites as before } from './site-access';

// The sites of customers with their machines and assets. `open-page.ts` has the table of their pages.
router.add(
  route(goToSites, { before, page: async (to) => (await import('./sites/open-page')).sitesPage(to) }),
  {
    match: (hash) => (hash.startsWith('qel/sites/') ? { hash } : null),
    steps: { before, page: async ({ hash }) => (await import('./open-page')).pageInSite(hash) },
  },
);
