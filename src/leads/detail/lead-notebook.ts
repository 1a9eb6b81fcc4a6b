/*
 * Gives the shared text page the two requests it needs for a lead's notebook, both for the leadId
 * set when the page is created.
 */
import { TextPage } from '../../components/notebooks/text-page';
import type { ServiceOptions } from '../../data/request/service';
import { notebook } from '../../data/services/notebook';
import { bindings, define } from '../../foundation/component';

/** The one text that staff keep about a lead. */
export class LeadNotebook extends define(TextPage, {
  type: 'leads_management_notebook',
  settings: { leadId: '', leadName: '' },
}) {
  static bindings = bindings<LeadNotebook>({ subTitle: (me) => me.getLeadName() });

  protected read(options: ServiceOptions) {
    return notebook.getLeadNotebook({ leadId: this.getLeadId() }, options);
  }

  /**
   * Saving and deleting use the same operation; only the action tells them apart, and the text is
   * passed either way.
   */
  protected send(action: 'Save' | 'Delete', text: string, now: string) {
    return notebook.updateLeadNotebook({
      leadId: this.getLeadId(),
      leadNotebook_Text: text,
      leadNotebook_Action: action,
      leadNotebook_LastUpdTmstmp: now,
    });
  }
}
