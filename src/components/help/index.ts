export { showInfoPanel } from './info-panel';
export { goodPassword, NewPassword } from './new-password';
export { PasswordInstructions, showPasswordInstructions } from './password-instructions';
