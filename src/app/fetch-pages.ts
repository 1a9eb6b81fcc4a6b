import { user } from '../data/session/current';
import { whenIdle } from '../foundation/idle';
import { report, watch } from '../foundation/reactive';
import { untilFetched } from '../foundation/until-fetched';
import { firstScreen } from './main/first-screen';
import { isOutdated } from './new-build';

const pages = import.meta.glob('../*/open-page.ts');

const savesData = () =>
  (navigator as { readonly connection?: { readonly saveData?: boolean } }).connection?.saveData;

async function fetchPages() {
  for (const fetch of Object.values(pages)) {
    await whenIdle();
    await untilFetched(fetch, () => user.isUldaUser && !isOutdated());
  }
}

// Staff go from one feature to the next: while they look at their first page, the code of them all comes. Later the
// connection may be slow, or gone.
watch(
  () => firstScreen.stands && user.isUldaUser,
  (isNeeded) => {
    if (isNeeded && !savesData()) void fetchPages().catch(report);
  },
);
