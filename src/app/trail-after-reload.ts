import { type KeptTrail, takeKeptTrail } from '../components/navigation/kept-trail';
import { user } from '../data/session/current';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';

let kept = takeKeptTrail();

function openAll({ page, before }: KeptTrail) {
  kept = null;
  return router.openEach([...before, page]);
}

// After a reload the same list comes first, then what stood beside it, also for whoever has to sign in again before.
// Whoever begins elsewhere has another way back.
router.add({
  match(hash) {
    if (kept?.owner !== user.userId) return null;
    if (hash !== kept?.page) kept = null;
    return screen.isWide ? kept : null;
  },
  steps: { open: openAll },
});
