export { showInfoPanel } from './info-panel';
export { PasswordInstructions } from './password-instructions';
