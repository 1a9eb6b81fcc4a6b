export * from '../../foundation/values';
