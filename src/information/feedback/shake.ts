import { device } from '../../device/device';
import { user } from '../../data/session/current';
import { customerServicePhone, helpDesk } from '../../foundation/settings';
import { define, element, Panel } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { goToFeedback } from '../links';

const hide = (button: Button) => button.up(Panel)!.hide();

/** What a shaken device offers. */
export class Shake extends define(Panel, {
  type: 'shake',
  settings: { edge: 'bottom', destroyOnHide: true, cls: 'form' },
  eConfig: {
    btnFeedback: element(Button, {
      text: 'Send Feedback',
      handler: (button) => {
        hide(button);
        return goToFeedback();
      },
    }),
    btnCall: element(Button, {
      text: 'Call Us',
      handler: (button) => {
        hide(button);
        const number = user.isUldaUser ? helpDesk.phone : customerServicePhone;
        device.browser.open(`tel:${number}`, { isSystem: true });
      },
    }),
    btnCancel: element(Button, { text: 'Cancel', handler: hide }),
  },
}) {}
