export * from './body';
export * from './data-record';
export type * from './field';
export * from './fields';
export * from './nested-data';
export * from './nested-fields';
export type { Party } from './party';
export * from './record';
export * from './validators';
