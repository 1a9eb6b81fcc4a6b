export { getCardIcon } from './brand-icon';
export {
  ask,
  isAsked,
  takeBackChoices,
  takeBackQuestions,
  type Answer,
  type MessageText,
  type Question,
} from './ask';
export { Footer, Toolbar } from './bars';
export { Button, type ButtonKind } from './button';
export { hidePage, pageShown } from './hidden-page';
export { icon, loadIcons, logo, picture, type IconName, type PictureName } from './icon';
export { isMasked, mask, showAwaited, unmask } from './mask';
export { alert, confirm, showError, type Message } from './messages';
export { Notice } from './notice';
export { OptionBar, type Option } from './option-bar';
export { TabPanel } from './tab-panel';
export { endOfTap } from './end-of-tap';
export { showTouches, stayMarked, whenMeant } from './touch';
