/*
 * Lets staff check parts of a customer's stock and turns those into QUARN counts. The check lives
 * in each record's SELECTED; the rows, the footer and the request all derive from it, so there is
 * no second list of choices to keep in step. After creation a single new group is opened at once,
 * and the page is left in either case.
 */
import { bindings, type Component, define, element, html, named } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { FormFooter } from '../../components/fields';
import { List } from '../../components/list/list';
import { keepMarks } from '../../components/list/marks';
import { leavePage } from '../../components/navigation';
import { createNewCount } from '../new-counts';
import { openCountGroup } from '../open-group';
import { type QuarnGroup, QuarnGroups } from '../records/quarn';
import './quarn-profile-list.css';

/** The parts of a customer's stock; those that are checked are counted. */
export class QuarnProfileList extends define(List<QuarnGroup>, {
  type: 'count_list_quarn_groups',
  settings: {
    title: 'QUARN Profiles',
    store: QuarnGroups,
    beside: named('count_new_count'),
    tqLoc: '',
    customerNo: '',
  },
  eConfig: {
    pullRefresh: true,
    columnHeader: {
      headers: [
        { text: '', flex: '0 0 50px' },
        { text: 'Name', sort: 'NAME' },
        { text: 'Items', sort: 'ITEM_COUNT', isEnd: true, flex: '0 0 60px' },
        { text: 'Model', sort: 'MODEL', isEnd: true, flex: '0 0 80px' },
      ],
    },
    rows: { rowRole: 'checkbox', label: 'QUARN Profiles' },
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<QuarnProfileList>({
    // The request for the profiles requires both of these, under these very names.
    params: (me) => ({ countPlanLocation: me.getTqLoc(), countPlanCustNo: me.getCustomerNo() }),
    footer: {
      // With nothing checked there is nothing to create, so the button goes away with its footer.
      hidden: (me) => !me.selected.length,
      btnSave: (me) => ({
        text: `Create QUARN Count${me.selected.length > 1 ? 's' : ''}`,
        handler: () => me.createCounts(),
      }),
    },
  });

  get selected(): readonly QuarnGroup[] {
    return this.getStore()?.rows.filter(({ SELECTED }) => SELECTED) ?? [];
  }

  protected override ready() {
    super.ready();
    keepMarks(this.getStore()!);
    this.on('list_store_load', (_list, _store, records) => {
      // A sole profile leaves no choice, so it comes already checked and the footer is there at
      // once.
      if (records.length === 1) records[0]!.SELECTED = true;
    });
  }

  protected override prepareRow(el: HTMLElement, group: QuarnGroup, index: number) {
    super.prepareRow(el, group, index);
    // The row itself has the role of the checkbox, so it must tell its state; the input inside is
    // inert and only shows it.
    el.ariaChecked = String(group.SELECTED);
  }

  protected override row({ SELECTED, NAME, ITEM_COUNT, MODEL }: QuarnGroup) {
    return html`<span class="choice"><input type="checkbox" inert .checked=${SELECTED} /></span
      ><span class="name">${NAME}</span
      ><span class="amount end">${formatNumber(ITEM_COUNT, { separators: true })}</span
      ><span class="model">${MODEL}</span>`;
  }

  protected override onListItemTap(group: QuarnGroup) {
    group.SELECTED = !group.SELECTED;
  }

  /** The first one that is checked names the count. */
  async createCounts() {
    // Taken before the first wait: what is checked or unchecked while the server works no longer
    // changes what is sent.
    const chosen = this.selected;
    const [first] = chosen;
    if (!first) return;
    // Location, plan type and customer also come from the first one; the complete choice travels
    // as JSON text in records.
    const groups = await createNewCount({
      countPlanName: first.NAME,
      countPlanLocation: first.TQ_LOC,
      countPlanType: first.PLAN_TYPE,
      countPlanCustNo: first.CUSTOMER_NUMBER,
      records: JSON.stringify(chosen.map((each) => each.getFormatted())),
    });
    // After a refusal the page stays, with its checks, for another try. An empty array is no
    // refusal and goes on: the counts may exist on the server although none was stored here.
    if (!groups || this.isEnded) return;
    const [only, ...others] = groups;
    // True for exactly one group; none or several lead back to the list instead.
    const isOnly = !!only && !others.length;
    if (isOnly) await openCountGroup(only);
    // Back to the count groups, below the page that may cover them now.
    await leavePage(this.parent as Component, !isOnly);
  }
}
