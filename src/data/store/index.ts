export { ChainedStore, type ChainedSettings } from './chained-store';
export type { Filter, Sorter } from './filter';
export type { LoadOptions, LoadOutcome } from './loader';
export type * from './source';
export { silentLoads } from './source';
export { mergeParams } from './params';
export type { Choice } from './record-list';
export { Store, store, type StoreClass, type StoreSettings } from './store';
export { TreeStore, type TreeNode } from './tree-store';
