import { forgetNote, saveInPlace } from '../../../../components/in-place';
import { List } from '../../../../components/list/list';
import { pages } from '../../../../components/pages';
import { whenBack } from '../../../../components/when-back';
import { notice } from '../../../../data/request/notice';
import { holdMask } from '../../../../data/request/view-mask';
import { checkValidation } from '../../../../components/validation';
import { bindings, create, define, element } from '../../../../foundation/component';
import { endOfTap } from '../../../../foundation/controls';
import { sumOf } from '../../../../foundation/number';
import { order } from '../../../current';
import type { Source } from '../../order/source';
import { BranchInfo } from '../cost/branch-info';
import type { PinnedLine } from '../pinned-line';
import { type SourceLocation, SourceLocations } from '../records/source-location';
import { ask, linkSources, noteAsked, sourcedQuantity } from '../sourcing';
import { AutoSourcingPage } from './auto-sourcing-page';
import { SourceRow } from './source-row';
import { SourcingInfoPage } from './sourcing-info-page';

const columns = [
  { text: 'LOCATION', sort: 'location' },
  { text: 'AVAIL. QTY', sort: 'qtyAvail', isEnd: true },
  { text: 'STOCK QTY', sort: 'savedTransferQty', isEnd: true },
  { text: 'PURCHASE QTY', sort: 'savedPurchaseQty', isEnd: true },
] as const;

/** The keyboard, or a tap, is still on its way to the next field: a message would keep it from there. */
const onceThere = (tell: () => unknown) => void endOfTap().then(tell);

/** Every place that a line can come from; staff say how much comes from where. */
export class SourceLocationList extends define(List<SourceLocation>, {
  type: 'om_list_int_source_locations',
  settings: {
    pinnedLine: null as PinnedLine | null,
    store: SourceLocations,
    disableTap: true,
    loadOnPainted: true,
  },
  eConfig: {
    pullRefresh: true,
    rows: { rowHeight: 59 },
    columnHeader: { headers: columns, sorter: { property: 'location' }, cls: 'source' },
  },
}) {
  static bindings = bindings<SourceLocationList>({
    title: (me) => `Item Sourcing - Qty ${me.#line?.qty ?? ''}`,
    subTitle: (me) => me.#line?.displayName,
    trackViewConfig: (me) => ({ category: 'ULDA/Cart/Pin Line/Sourcing', linker: [me.#line?.itemNo] }),
    params: (me) => me.#asked,
    actions: (me) => [
      { text: 'Auto Source', icon: 'cog', handler: () => me.#autoSource() },
      { text: 'Clear Source', icon: 'window-close', handler: () => me.#clearSource() },
    ],
    rowComponent: (me) =>
      element(SourceRow, {
        showPlace: ({ BRANCH_INFO }) => create(BranchInfo, { branchInfo: BRANCH_INFO }).show(),
        quantityLeft: (location, row) => me.#leave(location, row),
      }),
    swipeActions: (me) => [
      {
        text: 'Edit',
        icon: 'pencil-alt',
        when: (location: SourceLocation) =>
          me.#sources.has(location) && location.location !== me.getPinnedLine()?.orderData.tqLoc,
        handler: (location: SourceLocation) => me.#edit(location),
      },
    ],
  });

  /** What is asked of each place that has been asked. */
  #sources: ReadonlyMap<SourceLocation, Source> = new Map();
  /** The last quantity that waits to be sent, or for its answer. */
  #asking: Promise<unknown> = Promise.resolve();

  protected override ready() {
    super.ready();
    // How goods are sent stands only in the order.
    whenBack(this, () => order.followOthers());
    this.follow(
      () => [this.getStore()?.rows ?? [], this.#line?.itemSourcing.allRows ?? []] as const,
      ([locations, sources]) => {
        const before = this.#sources;
        this.#sources = linkSources(locations, sources);
        // Only rows of places that are asked have something behind them.
        if (before.size || this.#sources.size) this.redraw();
      },
    );
  }

  get #line() {
    return this.getPinnedLine()?.lineItem;
  }

  get #asked() {
    const pinned = this.getPinnedLine();
    if (!pinned) return null;
    const { mfrCtlNo, groupSerial, itemNo, orderLineNo, prodGroupNo } = pinned.lineItem;
    const { tqLoc, shipToCustNo: customerNo, orderCtlNo } = pinned.orderData;
    return { mfrCtlNo, groupSerial, itemNo, orderLineNo, prodGroupNo, tqLoc, customerNo, orderCtlNo };
  }

  protected override groupOf({ groupType }: SourceLocation) {
    return groupType;
  }

  /** Whoever goes on typing waits for no answer. */
  #leave(location: SourceLocation, row: SourceRow) {
    const judged = row.validate();
    if (!judged.valid) return onceThere(() => checkValidation(judged));
    location.waiting++;
    this.#asking = this.#setQuantity(location, row);
  }

  async #setQuantity(location: SourceLocation, row: SourceRow) {
    const line = this.#line!;
    const before = this.#asking;
    const places = this.getStore()?.rows ?? [location];
    let [saved, takeBack] = [() => {}, () => {}];
    let isTooMuch = false;
    const prepare = async () => {
      await Promise.allSettled([before]);
      location.waiting--;
      // The person may have left the list by now, which no longer follows the line.
      const source = linkSources(places, line.itemSourcing.allRows).get(location);
      const total = sumOf([sourcedQuantity(line, source), location.transferQty, location.purchaseQty]);
      isTooMuch = total > line.qty;
      if (isTooMuch) {
        const message = `The total sourced quantity (${total}) is greater than the ordered quantity (${line.qty}).`;
        onceThere(() => notice.alert({ title: 'Error', message }));
        // A colleague may have ordered more since.
        void order.followOthers();
        return false;
      }
      takeBack = ask(line, location, source);
      saved = location.beginSave();
      return true;
    };
    // The order sends one change after the other: whatever is done with it next, such as closing it, comes after this.
    const outcome = await saveInPlace(location, location.location, row, (tell) =>
      order.updateItemSourcing(line, { tell, prepare }),
    );
    if (outcome.success) saved();
    else takeBack();
    if (outcome.fate === 'unknown') location.noteUnheard();
    location.takeBack();
    // What is too much may come from places that a colleague has asked since.
    const mayHaveChanged = outcome.success || outcome.fate === 'unknown' || isTooMuch;
    if (mayHaveChanged && !this.isEnded) await this.getStore()?.reload();
  }

  async #clearSource() {
    const isSure = await notice.confirm({
      title: 'Clear Sourcing',
      message: 'Are you sure you want to clear the sourcing information?',
    });
    if (!isSure) return;
    await this.#asking.finally(holdMask());
    const line = this.#line!;
    const prepare = () => noteAsked(linkSources(this.getStore()?.rows ?? [], line.itemSourcing.allRows));
    if (!(await order.clearSourcing(line, { prepare })).success) return;
    // What may have arrived before holds no more.
    this.getStore()?.rows.forEach(forgetNote);
    await this.getStore()?.reload();
  }

  #autoSource() {
    const line = this.#line!;
    return pages.addItemToTab(
      create(AutoSourcingPage, { title: `Auto Sourcing - Qty ${line.qty}`, subTitle: line.displayName }),
    );
  }

  #edit(location: SourceLocation) {
    const lineItem = this.#line!;
    return pages.addItemToTab(
      create(SourcingInfoPage, {
        title: `${location.location} Sourcing Options`,
        subTitle: lineItem.displayName,
        lineItem,
        source: this.#sources.get(location)!,
      }),
    );
  }
}
