import { type KeptList, takeKeptList } from '../components/navigation/kept-list';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';

let kept = takeKeptList();

/** The list stands for nothing in the history: it is seen with its page alone. */
async function openBoth({ page, list }: KeptList) {
  kept = null;
  const options = { force: true, replace: true };
  if (await router.redirectTo(list, options)) void router.redirectTo(page, options);
}

// After a reload the same list comes first, then the page beside it.
router.add({
  match: (hash) => (screen.isWide && hash === kept?.page ? kept : null),
  steps: { open: openBoth },
});
