export { FilteredSelect } from './filtered-select';
/** Every ready-made look-up, as in `element(fastFind.Employee, { label: 'Assigned To' })`. */
export * as fastFind from './fast-finds';
