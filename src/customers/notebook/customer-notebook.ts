/*
 * Makes the shared TextPage the notebook of one customer: read and send choose the service calls,
 * and both take the account from the settings tqLoc and custNo.
 */
import { TextPage } from '../../components/notebooks/text-page';
import type { ServiceOptions } from '../../data/request/service';
import { notebook } from '../../data/services/notebook';
import { bindings, define } from '../../foundation/component';

/** The one text that staff keep about an account. */
export class CustomerNotebook extends define(TextPage, {
  type: 'customer_notebook',
  settings: { tqLoc: '', custNo: '', custName: '' },
}) {
  static bindings = bindings<CustomerNotebook>({ subTitle: (me) => me.getCustName() });

  get #account() {
    return { tqLoc: this.getTqLoc(), customerNo: this.getCustNo() };
  }

  protected read(options: ServiceOptions) {
    return notebook.getCustomerNotebook({ ...this.#account, EMULATION_LOC: this.getTqLoc() }, options);
  }

  /**
   * A save needs a notebook that has been read, because it sends that one's LAST_UPD_TMSTMP; a
   * deletion sends the time it is handed.
   */
  protected send(action: 'Save' | 'Delete', text: string, now: string) {
    return notebook.updateCustomerNotebook({
      ...this.#account,
      customerNotebook_Action: action,
      customerNotebook_Text: text,
      // Whoever saves says over which text.
      customerNotebook_LastUpdTmstmp: action === 'Save' ? this.getNotebook()!.LAST_UPD_TMSTMP : now,
    });
  }
}
