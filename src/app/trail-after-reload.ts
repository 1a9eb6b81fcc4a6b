import { type KeptTrail, takeKeptTrail } from '../components/navigation/kept-trail';
import { user } from '../data/session/current';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';

let kept = takeKeptTrail();

async function openAll({ page, before }: KeptTrail) {
  kept = null;
  for (const hash of [...before, page])
    if (!(await router.redirectTo(hash, { force: true, replace: true }))) return false;
  return true;
}

// After a reload the same list comes first, then what stood beside it, also for whoever has to sign in again before.
// Whoever begins elsewhere has another way back.
router.add({
  match(hash) {
    if (kept?.owner !== user.userId) return null;
    if (hash !== kept?.page) kept = null;
    return screen.isWide ? kept : null;
  },
  steps: { open: (trail) => router.hold(openAll(trail)) },
});
