/*
 * Shares an alert rule with chosen assignees from a tray. Saving reads the list, refuses an empty
 * choice, and otherwise sends the rule's ID with the assignees, then tracks how many there were.
 */
import { Tray } from '../../components/panels/tray';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import { trackEvent } from '../../foundation/analytics';
import { define, element } from '../../foundation/component';
import { alertService } from '../operations';
import { AssigneeList } from './assignee-list';

/** Gives others a rule of their own, as the server has it. */
export class ShareRule extends define(Tray, {
  type: 'alerts_panel_share_alert',
  settings: { title: 'Share Alert', destroyOnHide: true, ruleId: 0 },
  eConfig: { list: element(AssigneeList), btnSave: { text: 'Share' } },
}) {
  protected override save() {
    const chosen = this.getList()!.getValue();
    // The check comes before submit, so an empty choice sends no request.
    if (!chosen.length) {
      void notice.alert({ title: 'Required', message: 'At least one assignee must be selected.' });
      return false;
    }
    // Reduces each assignee to ID and TYPE and sends them as one JSON string, not as an array.
    const SHARE_WITH = JSON.stringify(chosen.map(({ ID, TYPE }) => ({ ID, TYPE })));
    return submit({
      send: () =>
        sendNew('shared alert', this, (options) =>
          alertService.shareRule({ ID: this.getRuleId(), SHARE_WITH }, options),
        ),
      // Runs once the sharing is saved; for three assignees it records 3.
      saved: () => trackEvent('Alert/Share', [chosen.length]),
      done: 'The alert was successfully shared',
    });
  }
}
