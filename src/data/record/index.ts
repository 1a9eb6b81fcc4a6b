export * from './data-record';
export type * from './field';
export * from './fields';
export * from './nested-fields';
export * from './record';
export * from './validators';
