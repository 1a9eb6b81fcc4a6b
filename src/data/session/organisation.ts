import type { AnyReply } from '../request/operation';
import { Store } from '../store/store';
import { RollupNode } from './rollup-node';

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
    this.#byId = new Map(this.nodes.map((node) => [node.id, node]));
  }

  /** Every location in the order of its id, for lists. */
  get list() {
    this.#list ??= new Store({ model: RollupNode, data: this.nodes, sorters: [{ property: 'id' }] });
    return this.#list;
  }

  find = (id: string | null | undefined): RollupNode | null => this.#byId.get(id ?? '') ?? null;
}
