export { ask, type Answer, type MessageText, type Question } from './ask';
export { Button, type ButtonKind } from './button';
export { icon, logo, picture, type IconName, type PictureName } from './icon';
export { mask, unmask } from './mask';
export { alert, confirm, prompt, showError, type Message, type Prompt } from './messages';
export { TabPanel } from './tab-panel';
export { showTouches, stayMarked } from './touch';
