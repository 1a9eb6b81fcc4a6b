export { goBack, leavePage, setMainContainer, type GoBackOptions } from './go-back';
export { MasterNavContainer } from './master-stack';
export { innermost, Navigator, visiblePageOf, type PageState, type StepOptions } from './navigator';
export { NavContainer } from './page-stack';
export { NavigationContainer, type Move } from './step-container';
export { TitleBar } from './title-bar';
export { Wizard } from './wizard';
export { WizardContainer } from './wizard-container';
export { WizardHeader } from './wizard-header';
