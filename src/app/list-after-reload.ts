import { type KeptList, takeKeptList } from '../components/navigation/kept-list';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';

let kept = takeKeptList();

/** The list stands for nothing in the history: it is seen with its page alone. */
async function openBoth({ page, list }: KeptList) {
  kept = null;
  if (!(await router.redirectTo(list, { force: true, replace: true }))) return;
  router.opensInPlace = true;
  void router.redirectTo(page, { force: true });
  router.opensInPlace = false;
}

// After a reload the same list comes first, then the page beside it.
router.add({
  match: (hash) => (screen.isWide && hash === kept?.page ? kept : null),
  steps: { open: openBoth },
});
