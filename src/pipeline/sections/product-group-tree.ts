/*
 * Shows product groups as a list of checkboxes and keeps those that are ticked in `chosen`. The
 * rows come from the store of the code type; a tap sets a new array, which leads to a redraw, and
 * the rows read their state from that array.
 */
import { List } from '../../components/list/list';
import type { ProductGroupCode } from '../../data/code-lists/code-records';
import { validCodes } from '../../data/code-lists/valid-codes';
import type { Store, TreeNode } from '../../data/store';
import { bindings, define, html } from '../../foundation/component';

type Group = ProductGroupCode & TreeNode;

/** Chooses any number of product groups from their tree. */
export class ProductGroupTree extends define(List<Group>, {
  type: 'project_tracking_form_product_groups',
  settings: { codeType: 'valid_codes_product_group_codes', chosen: [] as readonly Group[] },
  eConfig: { rows: { rowRole: 'checkbox', label: 'Product Groups' } },
}) {
  static css = 'choices';

  static bindings = bindings<ProductGroupTree>({
    store: (me) => validCodes.getCodes(me.getCodeType()) as Store<any> | null,
  });

  updateChosen() {
    // Rows look into `chosen` while they are drawn, so without this the ticks would stay as they
    // were.
    this.redraw();
  }

  protected override prepareRow(el: HTMLElement, group: Group, index: number) {
    super.prepareRow(el, group, index);
    // The row is what assistive technology meets as the checkbox, so the state has to be on it.
    el.ariaChecked = String(this.getChosen().includes(group));
  }

  protected override row(group: Group) {
    const isChosen = this.getChosen().includes(group);
    // The input is inert and merely shows the state; the tap belongs to the row.
    return html`<span class="choice"
      ><input type="checkbox" inert .checked=${isChosen} /><span>${group.DISPLAY}</span></span
    >`;
  }

  protected override onListItemTap(group: Group) {
    const chosen = this.getChosen();
    // Groups are compared as objects, so `chosen` has to hold the store's own records: a copy with
    // the same code would count as not chosen and be added beside it.
    this.setChosen(chosen.includes(group) ? chosen.filter((each) => each !== group) : [...chosen, group]);
  }
}
