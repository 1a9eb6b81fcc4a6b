export { Notebook } from './notebook-page';
export { Notebooks } from './notebooks';
export { joinTheirs } from './join-theirs';
export { NotebookText, TextPage } from './text-page';
