/*
 * Loads the branches of the headquarters' state and shows the page of the one that is meant, which
 * is not made before that row is there.
 */
import { bindings, Container, define, element } from '../../foundation/component';
import { silentLoads } from '../../data/store';
import { headquarters } from '../settings';
import { Branches } from './branch';
import { BranchPage } from './branch-page';

/** The company's first branch, once it has come; nothing is said where it doesn't. */
export class Headquarters extends define(Container, {
  type: 'headquarters',
  settings: { layout: 'fit' },
  eConfig: { page: element(BranchPage) },
}) {
  static bindings = bindings<Headquarters>({
    page: { when: (me) => !!me.#branch, branch: (me) => me.#branch },
  });

  readonly #branches = this.keep(
    new Branches({
      params: { searchValue: headquarters.state, corpCode: '1' },
      autoLoad: true,
      ...silentLoads,
    }),
  );

  get #branch() {
    // Case doesn't matter, and the beginning is enough: a configured "ab12" also finds
    // "AB12001234". The first such row counts.
    const isIt = ({ branchID }: { branchID: string }) =>
      branchID.toUpperCase().startsWith(headquarters.branch.toUpperCase());
    return this.#branches.rows.find(isIt) ?? null;
  }
}
