import { router } from '../foundation/router';

// The sites of customers with their machines and assets. `open-page.ts` has the table of their pages.
router.add({
  match: (hash) => (hash.startsWith('qel/sites/') ? { hash } : null),
  steps: { page: async ({ hash }) => (await import('./open-page')).pageInSite(hash) },
});
