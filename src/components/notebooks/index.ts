export { Notebook } from './notebook-page';
export { Notebooks } from './notebooks';
export { NotebookText, TextPage } from './text-page';
