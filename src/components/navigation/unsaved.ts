import { notice } from '../../data/request/notice';
import { type Component, Container } from '../../foundation/component';
import { Form } from '../fields/form';
import { Navigator } from './navigator';

/** Whether a form on the page holds what nobody has saved. */
const isChanged = (page: Component): boolean =>
  page instanceof Form ? page.isChanged : page instanceof Container && page.innerItems.some(isChanged);

/** Asks whoever would lose changes by a tap elsewhere, which ends these pages. Going back asks nobody. */
export const mayEnd = (pages: readonly Component[]): true | Promise<boolean> =>
  !pages.some(isChanged) ||
  notice.confirm({
    title: 'Unsaved Changes',
    message: 'Any unsaved changes will be lost. Are you sure you want to leave?',
  });

/** The pages that end when a view goes back to its first one. */
const aboveFirst = (view: Component | undefined): readonly Component[] =>
  view instanceof Navigator ? [...view.pages.slice(1), ...aboveFirst(view.pages[0])] : [];

export const mayReset = (views: readonly Component[]) => mayEnd(views.flatMap(aboveFirst));
