import type { Tree } from './define';

/** How the elements of a class stand in each other. */
export type Layout = readonly Tree[];

export interface LayoutNode {
  readonly name: string;
  /** Among its neighbours. */
  readonly position: number;
  readonly parent: LayoutNode | null;
  readonly children: readonly LayoutNode[];
}

const nodesOfLayout = new WeakMap<Layout, ReadonlyMap<string, LayoutNode>>();

/** The nodes of a layout by name; the first of two with one name counts. */
export function nodesOf(layout: Layout): ReadonlyMap<string, LayoutNode> {
  const known = nodesOfLayout.get(layout);
  if (known) return known;
  const nodes = new Map<string, LayoutNode>();
  const grow = (trees: Layout, parent: LayoutNode | null, siblings: LayoutNode[]) => {
    for (const [position, tree] of trees.entries()) {
      const { name, children = [] } = typeof tree === 'string' ? { name: tree } : tree;
      if (nodes.has(name)) continue;
      const below: LayoutNode[] = [];
      const node: LayoutNode = { name, position, parent, children: below };
      nodes.set(name, node);
      siblings.push(node);
      grow(children, node, below);
    }
  };
  grow(layout, null, []);
  nodesOfLayout.set(layout, nodes);
  return nodes;
}
