export { DirectionToggle } from './direction-toggle';
export { SimpleSort, type SortValue } from './simple-sort';
export { SortList } from './sort-list';
