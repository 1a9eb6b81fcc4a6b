export { Notebook } from './notebook-page';
export { Notebooks } from './notebooks';
