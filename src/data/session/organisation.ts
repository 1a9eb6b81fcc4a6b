import { peek } from '../../foundation/reactive';
import type { AnyReply } from '../request/operation';
import { Store } from '../store/store';
import { RollupNode } from './rollup-node';

const keyOf = (id: string) => id.trim().toUpperCase();

/** The locations that a member of staff may see. */
export class Organisation {
  readonly tops: readonly RollupNode[];
  /** Every location, each before those below it. */
  readonly nodes: readonly RollupNode[];
  readonly #byId: ReadonlyMap<string, RollupNode>;
  #list: Store<RollupNode> | null = null;

  constructor(readonly source: readonly AnyReply[]) {
    this.tops = source.map((row) => new RollupNode(row));
    this.nodes = this.tops.flatMap((top) => top.withAllBelow());
    // Of several with one id the first counts.
    this.#byId = new Map([...this.nodes].reverse().map((node) => [keyOf(node.id), node]));
  }

  /** Every location in the order of its id, for lists. */
  get list() {
    const settings = { model: RollupNode, data: this.nodes, sorters: [{ property: 'id' }] };
    return (this.#list ??= peek(() => new Store(settings)));
  }

  /** People and links write ids in small letters too. */
  find = (id: string | null | undefined): RollupNode | null =>
    (id?.trim() && this.#byId.get(keyOf(id))) || null;
}
