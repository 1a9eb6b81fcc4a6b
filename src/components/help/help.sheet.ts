/*
 * Shows the password rules twice: as a plain component and in the panel that opens above a page.
 */
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { PasswordInstructions, showPasswordInstructions } from '.';

export default [
  specimen('Password requirements', PasswordInstructions, {}),
  { title: 'Help', screen: () => void showPasswordInstructions() },
] satisfies Specimen[];
