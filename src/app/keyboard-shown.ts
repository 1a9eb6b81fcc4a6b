import { typedField } from '../foundation/keyboard';

/**
 * A window that becomes lower while somebody is in a field has made room for the keyboard, as long as it is low. It says
 * so until its next change: nothing may move when a tap ends the typing.
 */
addEventListener('resize', () => document.documentElement.classList.toggle('has-keyboard', !!typedField()));
