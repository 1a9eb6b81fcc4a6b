export * from '../../foundation/values';
export { areEqual as isEqual } from '../../foundation/values';
