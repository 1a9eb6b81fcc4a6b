export { ChainedStore, type ChainedSettings } from './chained-store';
export type { Filter, Sorter } from './filter';
export type { LoadOptions, LoadOutcome } from './loader';
export type * from './source';
export { Store, store, type Choice, type StoreClass, type StoreSettings } from './store';
export { TreeStore, type TreeNode } from './tree-store';
