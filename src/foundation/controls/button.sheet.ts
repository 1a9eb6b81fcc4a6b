/*
 * Lists samples of the button, one for each use it is put to, with its kind and a text that suits
 * it. Each comes at rest, disabled and busy, and those with a text also with an overlong one.
 */
import { specimen } from '../testing/specimen';
import { Button } from './button';

/**
 * Shared by all samples; each state holds only what differs from the settings at rest. The icon
 * sample takes it as it is, having no text to lengthen.
 */
const states = { disabled: { disabled: true }, busy: { busy: true } };

export default [
  specimen(
    'Commits',
    Button,
    { text: 'Order', kind: 'go' },
    { ...states, long: { text: 'Add Zero Count to Uncounted' } },
  ),
  specimen('Alternative', Button, { text: 'Quote' }, { ...states, long: { text: 'Link OCN to a Project' } }),
  specimen(
    'Answers, searches, edits',
    Button,
    { text: 'Search', kind: 'steel' },
    { ...states, long: { text: 'Request More Information' } },
  ),
  specimen(
    'Removes',
    Button,
    { text: 'Delete', icon: 'trash-alt', kind: 'stop' },
    { ...states, long: { text: 'Exit and Lose Count' } },
  ),
  specimen(
    'In bars and rows',
    Button,
    { text: 'EDIT', kind: 'bare' },
    { ...states, long: { text: 'CHANGE THE ADDRESS OF THIS ORDER' } },
  ),
  specimen('Icon', Button, { icon: 'sync-alt', label: 'Refresh', kind: 'bare' }, states),
  specimen(
    'Opens a page',
    Button,
    { text: 'Attachments', badge: 3, kind: 'onward' },
    { ...states, long: { text: 'Product Substitution and Related Products' } },
  ),
];
