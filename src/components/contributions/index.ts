export { Contributions } from './contributions';
export { Parts, type Part } from './parts';
