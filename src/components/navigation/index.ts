export { goBack, setMainContainer, type GoBackOptions } from './go-back';
export { leavePage } from './leave-page';
export { MasterNavContainer } from './master-stack';
export { innermost, Navigator, stateOf, type PageState, type StepOptions } from './navigator';
export { NavContainer } from './page-stack';
export { pagesIn, placeIn, routeOf, showInParent, visiblePageOf } from './page-tree';
export { NavigationContainer, type Move } from './step-container';
export { TitleBar } from './title-bar';
export { toggled } from './toggled';
export { Wizard } from './wizard';
export {
  accountKey,
  isOtherAccount,
  leaveWithAccount,
  mayLeaveAccount,
  writesAboutAccount,
} from './with-account';
export { WizardHeader } from './wizard-header';
export { WizardStep } from './wizard-step';
export { titleAbove } from './title-bar';
