import { referenceData } from '../../data/reference-data';
import { pages } from '../../components/pages';
import { type Component, create } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { addressOf, BranchList, type Searched, StateList } from './lists';
import { Locator } from './locator';

let current: Locator | null = null;

/** Covers the tabs, unless it does already. */
async function openWith(list?: Component) {
  if (current?.isShown) return list && current.showList(list);
  current?.end();
  current = create(Locator);
  const shown = list && current.showList(list);
  await pages.cover(current, 'down');
  return shown;
}

/** The same address closes it again. */
export const toggleLocator = () => (current?.isShown ? pages.uncover() : openWith());

export async function newSearch() {
  await openWith();
  await current!.searches.resetToFirst({ destroy: true });
}

/** Nothing for a country without branches. */
export function openStates(code: string) {
  const list = create(StateList, { code });
  if (list.getStore()) return openWith(list);
  list.end();
  return null;
}

/** Shows what was found, and the branch that was chosen; tablets choose the nearest one by themselves. */
export async function openBranches(searched: Searched, branch?: string) {
  if (!referenceData.getBranchStatesByCorpCode(searched.code).states) return null;
  const list = (await openWith(create(BranchList, { searched }))) as BranchList;
  const locator = current!;
  return list.whenFound((found) => {
    const nearest = searched.zip && screen.isWide ? found[0] : undefined;
    const chosen = branch ? found.find(({ branchID }) => branchID === branch) : nearest;
    return chosen && locator.showBranch(chosen, addressOf(searched, chosen));
  });
}
