/*
 * Draws the two lists by which people reach a branch: the states of a country, and the branches
 * that a search has found. Each works out its title, address and store from its settings, so
 * creating one with a code or a search is enough. A tapped state leads to the list of its
 * branches, and a tapped branch to the address of its own list with the branch added. Code that
 * must act on the result waits for it through whenFound.
 */
import { referenceData } from '../../data/reference-data';
import type { CodeRecord } from '../../data/code-lists/code-record';
import { MasterNavContainer } from '../../components/navigation';
import { List } from '../../components/list/list';
import { bindings, define, html } from '../../foundation/component';
import { router } from '../../foundation/router';
import { goToNearBranches, goToStateBranches, goToStates } from '../links';
import { Branches, type Branch } from './branch';
import { BranchPage } from './branch-page';

const name = (text: string) => html`<span class="main"><span class="name">${text}</span></span>`;

/** The states of a country that have branches. */
export class StateList extends define(List<CodeRecord>, {
  type: 'stateslist',
  settings: { code: '' },
}) {
  static bindings = bindings<StateList>({
    route: (me) => goToStates.hash({ code: me.getCode() }),
    title: (me) => referenceData.getBranchStatesByCorpCode(me.getCode()).label ?? '',
    // Empty for a country without branches, by which openStates tells that there is nothing to
    // open.
    store: (me) => referenceData.getBranchStatesByCorpCode(me.getCode()).states,
  });

  protected override classOf() {
    return 'onward';
  }
  protected override row(state: CodeRecord) {
    return name(state.get('name'));
  }
  protected override onListItemTap({ CODE }: CodeRecord) {
    return goToStateBranches({ code: this.getCode(), state: CODE });
  }
}

/** What was searched for in a country: a postal code, or a state by its code. */
export interface Searched {
  readonly code: string;
  readonly zip?: string;
  readonly state?: string;
}

/** The address of what was found, or of one branch among it. */
export function addressOf({ code, zip, state = '' }: Searched, { branchID }: Partial<Branch> = {}) {
  // Without an id the key is left out altogether, so a list's own address names no branch. With
  // the id "TX01", { branch: 'TX01' } joins the code and the postal code.
  const one = branchID ? { branch: branchID } : {};
  return zip ? goToNearBranches.hash({ code, zip, ...one }) : goToStateBranches.hash({ code, state, ...one });
}

/** The branches that were found. */
export class BranchList extends define(List<Branch>, {
  type: 'branchlist',
  settings: { searched: { code: '' } as Searched, backgroundLoad: true },
}) {
  static bindings = bindings<BranchList>({
    title: (me) => {
      const { code, zip, state = '' } = me.getSearched();
      // A postal code wins over a state; a state without a label shows its bare code.
      return zip || referenceData.getStateLabel(code, state) || state;
    },
    route: (me) => addressOf(me.getSearched()),
    store: () => Branches,
    params: (me) => {
      const { code: corpCode, zip, state } = me.getSearched();
      return zip ? { postalCode: zip, corpCode, searchType: 2 } : { searchValue: state, corpCode };
    },
    marked: (me) => {
      const page = me.up(MasterNavContainer)?.shown;
      const shown = page instanceof BranchPage ? page.getBranch()?.branchID : null;
      return ({ branchID }: Branch) => branchID === shown;
    },
    emptyText: (me) => {
      const { zip } = me.getSearched();
      return zip
        ? `No locations were found near postal code "${zip}". Please contact our corporate office for more information.`
        : 'No branches found for this location';
    },
  });

  /** At once, or when they come while the list is still there. */
  whenFound(use: (found: readonly Branch[]) => unknown): unknown {
    // A load that fails keeps the listener, so a later one that succeeds still counts. The first
    // success removes it, so renewing the store doesn't run the callback again. Whoever has to
    // wait gets null instead of the callback's result.
    const store = this.getStore()!;
    if (store.hasLoaded) return use(store.rows);
    const stop = store.on('load', (_store, found, isFound) => {
      if (isFound) stop();
      if (isFound && this.isShown) void use(found);
    });
    return null;
  }

  protected override classOf() {
    return 'onward';
  }
  protected override row({ branchName }: Branch) {
    return name(`${branchName} Branch`);
  }
  protected override onListItemTap(branch: Branch) {
    return router.redirectTo(addressOf(this.getSearched(), branch));
  }
}
