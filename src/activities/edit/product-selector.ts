/*
 * Lets users tick the product groups of an activity in a tray. The tray loads the known codes as
 * choices of its own, ticked where the activity has the group already. Taps change just these
 * choices; saving compares them with the activity's store and adds or removes what differs, so
 * closing the tray without saving changes nothing there.
 */
import { List } from '../../components/list/list';
import { Tray } from '../../components/panels/tray';
import { validCodes } from '../../data/code-lists/valid-codes';
import { boolean, record } from '../../data/record';
import { Store } from '../../data/store';
import { bindings, define, element, html } from '../../foundation/component';
import { ProductGroup } from '../records/activity';

/** A product group as it can be chosen. */
class Choice extends record('product group choice', { CHECKED: boolean() }, { base: ProductGroup }) {}

class ChoiceList extends define(List<Choice>, {
  type: 'activities_list_product_choices',
  eConfig: { rows: { rowRole: 'checkbox', label: 'Product Groups' } },
}) {
  static css = 'choices';

  protected override prepareRow(el: HTMLElement, choice: Choice, index: number) {
    super.prepareRow(el, choice, index);
    // The row itself has the role of a checkbox and the input inside is inert, so the state has to
    // be told here.
    el.ariaChecked = String(choice.CHECKED);
  }

  protected override row({ CHECKED, DESCRIPTION }: Choice) {
    return html`<span class="choice"
      ><input type="checkbox" inert .checked=${CHECKED} /><span>${DESCRIPTION}</span></span
    >`;
  }

  protected override onListItemTap(choice: Choice) {
    choice.CHECKED = !choice.CHECKED;
  }
}

/** Chooses the product groups of an activity, which change once the choice is saved. */
export class ProductSelector extends define(Tray, {
  type: 'activities_form_product_selector',
  settings: {
    title: 'Product Groups',
    scrollable: false,
    layout: 'fit' as const,
    destroyOnHide: true,
    selectedProducts: null as Store<ProductGroup> | null,
  },
  eConfig: { list: element(ChoiceList) },
}) {
  static bindings = bindings<ProductSelector>({ list: { store: (me) => me.#choices } });

  readonly #choices = new Store<Choice>({
    model: Choice,
    source: { load: () => this.#load() },
    autoLoad: true,
  });

  protected override ready() {
    super.ready();
    this.keep(this.#choices);
  }

  /** Once: codes that are renewed later would take back what has been chosen. */
  async #load() {
    const codes = validCodes.getCodes('valid_codes_activity_products')!;
    // Codes that are there already are used as they are; the server is asked just when there are
    // none.
    if (!codes.count) await codes.refreshCodes();
    const selected = new Set(this.getSelectedProducts()!.rows.map(({ EXT_PROD_TYPE }) => EXT_PROD_TYPE));
    const rows = codes.rows.map(({ DESCRIPTION, EXT_PROD_TYPE, VIEW_TYPE, SHORT_DESC }) => ({
      DESCRIPTION,
      EXT_PROD_TYPE,
      VIEW_TYPE,
      SHORT_DESC,
      CHECKED: selected.has(EXT_PROD_TYPE),
    }));
    // No codes at all count as a failed load, so the list can offer to try again instead of
    // claiming that there are no product groups.
    return { success: rows.length > 0, rows };
  }

  protected override save() {
    const products = this.getSelectedProducts()!;
    const gone = products.changes.removed;
    // Choices and product groups are different records, so they are matched by EXT_PROD_TYPE and
    // not by identity.
    const of = (list: readonly ProductGroup[], { EXT_PROD_TYPE }: Choice) =>
      list.filter((each) => each.EXT_PROD_TYPE === EXT_PROD_TYPE);
    // Say A is there, B was taken out earlier and C is new, and all three are ticked: A is left
    // alone, B's own record returns from the removed ones, and C is made from the data of its
    // choice. An unticked group that isn't there gives remove an empty list. Groups of the
    // activity without a choice in the list are not touched.
    products.change(() => {
      for (const choice of this.#choices.rows) {
        const known = of(products.allRows, choice);
        if (!choice.CHECKED) products.remove(known);
        // Whatever was there before comes back as it was.
        else if (!known.length) products.add(of(gone, choice)[0] ?? choice.getData(true));
      }
    });
  }
}
