/*
 * Offers the kinds of places as check boxes, with Branch ticked at first, and has the order source
 * itself from the ticked ones. The page is left only when that succeeds, so after a failure the
 * choices are still there to try again.
 */
import { Checkbox, FieldSet, FormFooter } from '../../../../components/fields';
import { leavePage } from '../../../../components/navigation';
import { bindings, Container, define, element } from '../../../../foundation/component';
import { order } from '../../../current';

class AutoSourcingOptions extends define(FieldSet, {
  type: 'om_form_auto_sourcing',
  settings: { title: 'Select Auto Sourcing Options' },
  eConfig: {
    chkBranch: element(Checkbox, { name: 'autoSourceBranch', label: 'Branch', defaultValue: true }),
    chkServIndDc: element(Checkbox, { name: 'autoSourceServicing', label: 'Servicing DC - Industrial DC' }),
    chkOtherDc: element(Checkbox, { name: 'autoSourceOther', label: 'Other DCs' }),
  },
}) {
  static css = 'form';
}

/** Lets the server choose where goods come from, among these kinds of places. */
export class AutoSourcingPage extends define(Container, {
  type: 'om_page_int_auto_sourcing',
  settings: { scrollable: true },
  eConfig: { options: element(AutoSourcingOptions), footer: element(FormFooter) },
}) {
  static bindings = bindings<AutoSourcingPage>({
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  async #save() {
    const chosen = Object.entries(this.getOptions()!.getValues()).filter(([, isTicked]) => isTicked);
    // Unticked boxes are left out and not sent as a no: with only Branch ticked, the choices are
    // autoSourceBranch 'Y' and nothing else.
    const choices = Object.fromEntries(chosen.map(([name]) => [name, 'Y']));
    if ((await order.autoSource(choices)).success) await leavePage(this);
  }
}
