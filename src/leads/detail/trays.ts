/*
 * Two trays act on a single lead: one hands it to a colleague, the other closes it for a reason.
 * Both build on a shared form with one choice and a Submit button, and each puts its own lookup in
 * the place of that choice. On saving, the chosen field goes to submit as the check, along with a
 * send step that loads the lead again and calls the server operation only if the lead is still
 * open. The lead must be set before anything is saved, as save takes it to be there.
 */
import { fastFind } from '../../components/lookups';
import { Tray } from '../../components/panels/tray';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import { Container, define, element } from '../../foundation/component';
import { isConverted, isNotOpen } from '../convert/convert-lead';
import { leadsManagement } from '../operations';
import type { Lead } from '../records/lead';

const LeadTray = define(Tray, {
  type: 'leads_tray',
  settings: { destroyOnHide: true, lead: null as Lead | null },
  eConfig: {
    form: element(Container, { cls: 'form' }),
    selChoice: element(fastFind.FastFind),
    btnSave: { text: 'Submit' },
  },
  eLayout: ['...', { name: 'form', children: ['selChoice'] }],
});

/** A colleague may have closed the lead meanwhile, or converted it: whoever got it then would never look for it. */
async function isOpen(lead: Lead) {
  // holdMask() runs at once, and what it returns runs when the load settles, whether it succeeded
  // or failed. LEAD_MODE is read only after that, so that it isn't judged by what was known when
  // the tray opened.
  if (!(await lead.load().finally(holdMask()))) return false;
  if (lead.LEAD_MODE === 'open') return true;
  void notice.alert(lead.CUSTOMER_NO ? isConverted : { ...isNotOpen, title: 'Notice' });
  return false;
}

export class AssignLead extends define(LeadTray, {
  type: 'leads_tray_assign',
  settings: { title: 'Assign Lead' },
  eConfig: {
    selChoice: element(fastFind.Employee, {
      label: 'Assign To',
      placeholder: 'Select Assignee',
      errorName: 'Assign To',
      required: true,
    }),
  },
}) {
  protected override save() {
    const lead = this.getLead()!;
    const assignee = this.getSelChoice()!;
    return submit({
      check: assignee,
      send: async () => {
        if (!(await isOpen(lead))) return { success: false };
        const given = { LEAD_IDS: [lead.LEAD_ID], ASSIGN_TO: assignee.getValue() };
        const outcome = await leadsManagement.assignLead(given);
        // An answer can report success and still list failures. With no list or an empty one the
        // outcome goes on as it is; a list with one entry brings up the notice and turns the
        // success into a failure.
        if (!outcome.success || !outcome.data.failureList?.length) return outcome;
        void notice.alert({ title: 'Error', message: 'There was a problem assigning the lead.' });
        return { success: false };
      },
      done: 'Lead was successfully assigned.',
    });
  }
}

/** Leads are converted, and denied, in other ways. */
const notChosen = ['CV', 'DN'].map((value) => ({ id: value, property: 'CODE', operator: '!=', value }));

export class CloseLead extends define(LeadTray, {
  type: 'leads_tray_close',
  settings: { title: 'Close Lead' },
  eConfig: {
    selChoice: element(fastFind.ValidCodes, {
      label: 'Close Reason',
      placeholder: 'Select Reason',
      errorName: 'Close Reason',
      store: { codeType: 'valid_codes_lead_reason_codes', filters: notChosen },
      required: true,
    }),
  },
}) {
  protected override save() {
    const lead = this.getLead()!;
    const reason = this.getSelChoice()!;
    return submit({
      check: reason,
      send: async () => {
        if (!(await isOpen(lead))) return { success: false };
        return leadsManagement.closeLead({ LEAD_ID: lead.LEAD_ID, REASON_CODE: reason.getValue() });
      },
      done: 'Lead was successfully closed.',
    });
  }
}
