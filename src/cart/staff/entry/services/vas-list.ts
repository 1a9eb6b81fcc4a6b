/*
 * Lists the services of one place, which is given by type, line, control number and location, and
 * lets staff add, change or delete them. Choosing a code opens VasItemPage for a new service, and
 * tapping a row opens the same page for an existing one. A swipe deletes directly. Rows come
 * without their place, so each path puts it on the item before the item is sent or compared.
 */
import { List } from '../../../../components/list/list';
import { fastFind } from '../../../../components/lookups';
import { pages } from '../../../../components/pages';
import { submit } from '../../../../components/submit';
import { bindings, Container, create, define, element, html } from '../../../../foundation/component';
import { order } from '../../../current';
import { vasCode } from '../../../operations';
import type { VasCode } from '../../order/code-lists';
import type { OrderLine } from '../../order/order-line';
import { VasItem, VasItems } from '../../order/vas-items';
import { isOtherService, VasItemPage } from './vas-item-page';

/** Services that are ordered with an order, or with one of its lines. */
export class VasList extends define(List<VasItem>, {
  type: 'om_list_int_vas_items',
  settings: {
    /** Whoever counts them brings a store of their own. */
    store: VasItems,
    vasType: 'O',
    ctlNo: '',
    /** "0000" for the whole order. */
    lineNo: '0000',
    tqLoc: '',
    line: null as OrderLine | null,
    loadOnPainted: true,
  },
  eConfig: {
    pullRefresh: true,
    adding: element(Container, { cls: 'form', docked: 'top' }),
    selVas: element(fastFind.ValidCodes, { store: 'valid_codes_vas_codes', placeholder: 'Select VAS' }),
  },
  eLayout: ['...', { name: 'adding', children: ['selVas'] }],
}) {
  static bindings = bindings<VasList>({
    // The request calls the location VAS_TQ_LOC, while the items built from #place carry it as
    // TQ_LOC.
    params: (me) => ({
      VAS_TYPE: me.getVasType(),
      VAS_LINE_NO: me.getLineNo(),
      VAS_TQ_LOC: me.getTqLoc(),
      VAS_CTL_NO: me.getCtlNo(),
    }),
    swipeActions: (me) => [
      { text: 'Delete', icon: 'trash-alt', kind: 'stop', handler: (item: VasItem) => me.#delete(item) },
    ],
  });

  /** Rows don't say themselves where they belong. */
  get #place() {
    return {
      VAS_TYPE: this.getVasType(),
      TQ_LOC: this.getTqLoc(),
      VAS_LINE_NO: this.getLineNo(),
      VAS_CTL_NO: this.getCtlNo(),
    };
  }

  protected override ready() {
    super.ready();
    // An emptied selection has no first entry, so code is undefined and nothing opens.
    this.getSelVas()!.on('select', (_field, [code]) => {
      if (code) void this.#add(code as VasCode);
    });
  }

  /**
   * The code's SERVICE_CODE_GROUP becomes the item's VAS_GROUP. The field is cleared afterwards,
   * ready for the next choice; it may be gone by then, hence the optional call.
   */
  async #add({ VAS_CODE, DESCRIPTION, UNIT_OF_MEASURE, SERVICE_CODE_GROUP: VAS_GROUP }: VasCode) {
    const chosen = { VAS_CODE, DESCRIPTION, UNIT_OF_MEASURE, VAS_GROUP };
    await this.#open(new VasItem({ ...chosen, ...this.#place }), true);
    this.getSelVas()?.setSelection(null);
  }

  /**
   * The page gets the rows listed so far as others. If creating gets no answer, it tells the new
   * service from these by sequence number: with 1 and 2 known, a 3 with the same code and quantity
   * counts as the new one.
   */
  #open(vasItem: VasItem, isCreate = false) {
    const titles = { title: this.getTitle(), subTitle: this.getSubTitle() };
    const [line, others] = [this.getLine(), this.getStore()?.allRows ?? []];
    return pages.addItemToTab(create(VasItemPage, { vasItem, isCreate, others, line, ...titles }));
  }

  async #delete(item: VasItem) {
    // The place has to be set before the request, as isOtherService asks for the list by these
    // keys. It isn't marked dirty because nobody edited it.
    item.set(this.#place, { dirty: false });
    const body = item.fetchServerData() as Parameters<typeof vasCode.deleteVasItem>[0];
    // The order is checked first, then whether the sequence number still means the same service;
    // either check can stop the delete before it is sent.
    const isDeleted = await submit({
      send: async () => {
        if (!(await order.mayChange(this.getLine())).success) return { success: false };
        return (await isOtherService(item)) ? { success: false } : vasCode.deleteVasItem(body);
      },
    });
    if (!isDeleted) return order.followOthers();
    this.getStore()?.remove(item);
    await order.refreshOrder();
  }

  protected override row(item: VasItem) {
    return html`<span class="main"
      ><span class="name">${item.DESCRIPTION}</span><span class="amount">${item.get('VALUE_DISPAY')}</span
      ><span class="small soft">VAS Code: ${item.VAS_CODE}</span></span
    >`;
  }

  /**
   * Saving on the opened page looks the service up by its place, so the row must have it before
   * the page opens.
   */
  protected override onListItemTap(item: VasItem) {
    item.set(this.#place, { dirty: false });
    return this.#open(item);
  }
}
