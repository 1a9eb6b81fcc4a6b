export { showInfoPanel } from './info-panel';
export { PasswordInstructions, showPasswordInstructions } from './password-instructions';
