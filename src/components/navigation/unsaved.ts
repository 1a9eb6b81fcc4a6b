import { notice } from '../../data/request/notice';
import { type Component, Container } from '../../foundation/component';
import { Form } from '../fields/form';

/** Whether a form on the page holds what nobody has saved. */
export const isChanged = (page: Component): boolean =>
  page instanceof Form ? page.isChanged : page instanceof Container && page.innerItems.some(isChanged);

/** Asked where a tap elsewhere would end such a page. Going back asks nobody. */
export const mayLoseChanges = () =>
  notice.confirm({
    title: 'Unsaved Changes',
    message: 'Any unsaved changes will be lost. Are you sure you want to leave?',
  });
