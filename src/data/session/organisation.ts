import type { AnyReply } from '../request/operation';
import { RollupNode } from './rollup-node';

/** The locations that a member of staff may see. */
export class Organisation {
  readonly tops: readonly RollupNode[];
  /** Every location, each before those below it. */
  readonly nodes: readonly RollupNode[];
  readonly #byId: ReadonlyMap<string, RollupNode>;

  constructor(readonly source: readonly AnyReply[]) {
    this.tops = source.map((row) => new RollupNode(row));
    this.nodes = this.tops.flatMap((top) => top.withAllBelow());
    this.#byId = new Map(this.nodes.map((node) => [node.id, node]));
  }

  find = (id: string | null | undefined): RollupNode | null => this.#byId.get(id ?? '') ?? null;
}
