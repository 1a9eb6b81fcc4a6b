import { define } from '../foundation/component';
import { Button } from '../foundation/controls';

/** Below the entries of any list that people make themselves. */
export class AddButton extends define(Button, {
  type: 'add_button',
  settings: { text: 'Add', icon: 'plus-circle', kind: 'bare' },
}) {}

/** Behind one of them. */
export class RemoveButton extends define(Button, {
  type: 'remove_button',
  settings: { label: 'Remove', icon: 'trash-alt', kind: 'bare' },
}) {}
