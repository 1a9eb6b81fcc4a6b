/*
 * Offers feedback, a phone call or nothing in a panel at the bottom edge. Every button hides the
 * panel first, which also destroys it because of `destroyOnHide`, and only then does its own work.
 */
import { device } from '../../device/device';
import { user } from '../../data/session/current';
import { customerServicePhone, helpDesk } from '../../foundation/settings';
import { define, element, Panel } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { mayUncover } from '../../components/navigation/unsaved';
import type { TqMain } from '../../app/main/main-view';
import { goToFeedback } from '../links';

const hide = (button: Button) => button.up(Panel)!.hide();

/** What a shaken device offers. */
export class Shake extends define(Panel, {
  type: 'shake',
  settings: { edge: 'bottom', destroyOnHide: true, cls: 'form' },
  eConfig: {
    btnFeedback: element(Button, {
      text: 'Send Feedback',
      handler: async (button) => {
        hide(button);
        // The answer has to be awaited before moving on: if it is no, the person stays on the
        // current page.
        if (await mayUncover(router.view as TqMain)) await goToFeedback();
      },
    }),
    btnCall: element(Button, {
      text: 'Call Us',
      handler: (button) => {
        hide(button);
        // Chosen at the tap, so a change of user while the panel is open still gives the right
        // number.
        const number = user.isUldaUser ? helpDesk.phone : customerServicePhone;
        device.browser.open(`tel:${number}`, { isSystem: true });
      },
    }),
    btnCancel: element(Button, { text: 'Cancel', handler: hide }),
  },
}) {}
