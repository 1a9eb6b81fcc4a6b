/*
 * Lists the records of one kind that lie in a place, with search, filter, sorting and actions for
 * them. The kind picks an entry of `shown`, which says what is searched, what a row adds and where
 * a tap leads; the place gives the site, whose list the store is chained to. Words for title and
 * search come from the entry, or else from the site's own names for the kind. Place and kind must
 * both be set before `ready`, which builds the store from them.
 */
import type { Action } from '../../components/actions';
import { typed } from '../../components/displays/contact';
import { List } from '../../components/list/list';
import { ChainedStore } from '../../data/store';
import { bindings, define, html } from '../../foundation/component';
import { formatQuantity } from '../../foundation/number';
import { router } from '../../foundation/router';
import { mayChange } from '../access';
import { addressOf } from '../addresses';
import { filterOf, sortOf } from '../choices';
import { wordFor, wordForAll, type KindName, type RecordOf } from '../kinds';
import { isIn, nameOf, recordIn } from '../place';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';
import { deleteRecord } from '../tools/delete-record';
import { listActions } from '../tools/list-actions';

interface Shown<R extends PlantRecord> {
  readonly title?: string;
  /** Stands in the empty search; number and description of one of them unless given. */
  readonly placeholder?: string;
  /**
   * The fields that the search looks through.
   */
  readonly searched: readonly string[];
  /** What a row begins with; the record's whole name unless given. */
  readonly name?: string;
  /**
   * Adds to the name in a row; it doesn't replace it.
   */
  readonly row?: (record: R) => unknown;
  /** What a tap opens; the record itself unless given. */
  readonly opens?: (record: R) => PlantRecord | null;
}

/**
 * Gives the asset that a component names, looked up in the component's own site.
 */
const linkedAsset = ({ within, ASSET_NO }: RecordOf<'machineComponents'>) =>
  recordIn(within!, 'assets', ASSET_NO);

/** Those of the kinds whose records stand in lists. */
const shown: { readonly [Name in KindName]?: Shown<RecordOf<Name>> } = {
  departments: { searched: ['CUST_DEPARTMENT_ID', 'DEPARTMENT_DESCR', 'FULL_DISPLAY'] },
  productionLines: { searched: ['CUST_PROD_LINE_ID', 'PROD_LINE_DESCR', 'FULL_DISPLAY'] },
  storerooms: { searched: ['CUST_STORE_ID', 'STORE_NAME', 'FULL_DISPLAY'] },
  machines: { searched: ['CUST_MACHINE_ID', 'MACHINE_DESCR', 'FULL_DISPLAY'] },
  assets: {
    placeholder: 'Asset Number or Description',
    // A scanned code is that of the tag.
    searched: ['CUST_ASSET_NO', 'ASSET_DESC', 'ASSET_NO', 'TAG_ID'],
  },
  machineComponents: {
    title: 'Machine Components',
    placeholder: 'Component ID or Description',
    searched: ['COMPONENT_SEQ_NO', 'COMPONENT_DESCR', 'FULL_DISPLAY'],
    opens: linkedAsset,
    row(component) {
      const asset = linkedAsset(component);
      const { COMPONENT_QTY } = component;
      return html`<span class="more"
          ><span>Linked Asset: ${asset?.CUST_ASSET_NO || asset?.ASSET_NO || 'N/A'}</span
          ><span>Linked Item: ${asset?.ITEM_NO || 'N/A'}</span></span
        ><span class="amount"><span class="per">Quantity:</span> ${formatQuantity(COMPONENT_QTY)}</span>`;
    },
  },
  assetAttributes: {
    title: 'Asset Attributes',
    placeholder: 'Attribute Description or Value',
    name: 'ATTRIBUTE_NAME',
    searched: ['ATTRIBUTE_NAME', 'ATTRIBUTE_VALUE'],
    // Null means that a row leads nowhere, which differs from leaving `opens` out: then the record
    // itself is opened.
    opens: () => null,
    row: ({ ATTRIBUTE_VALUE }) =>
      html`<span class="more"><span>${typed(String(ATTRIBUTE_VALUE ?? ''))}</span></span>`,
  },
};

/** The records of a kind in a place, or those that belong to another record. */
export class PlantList extends define(List<PlantRecord>, {
  type: 'plant_list',
  settings: { kind: 'assets' as KindName, place: null as PlantRecord | null },
  eConfig: { rowSearch: { asPattern: true, barcode: true } },
}) {
  static bindings = bindings<PlantList>({
    // Without a title of its own a kind gets the site's word or the plural of the usual one: for
    // storerooms, which have no `wordField`, 'Store' becomes 'Stores', and the empty search reads
    // 'Store ID or Description'.
    title: (me) => me.#shown.title ?? wordForAll(me.#site.site, me.getKind()),
    subTitle: (me) => nameOf(me.getPlace()!),
    disableTap: (me) => me.getKind() === 'assetAttributes',
    actions: (me) => listActions(me.getPlace()!, me.getKind(), () => me.showAll()),
    swipeActions: (me) => me.#swipeActions,
    rowSearch: {
      searched: (me) => me.#shown.searched,
      placeholder: (me) =>
        me.#shown.placeholder ?? `${wordFor(me.#site.site, me.getKind())} ID or Description`,
    },
  });

  get #shown(): Shown<any> {
    // Only kinds with an entry in `shown` may be given; for notebooks, say, there is none, and the
    // bindings above would fail on undefined.
    return shown[this.getKind()]!;
  }

  get #site() {
    return this.getPlace()!.within!;
  }

  get #swipeActions(): readonly Action<PlantRecord>[] {
    const kind = this.getKind();
    // Whoever may not change the kind gets no swipe actions at all.
    if (!mayChange(kind)) return [];
    const edit: Action<RecordOf<'machineComponents'>> = {
      text: 'Update',
      icon: 'pencil-alt',
      // The address is built from the place of the list and not from the component, as components
      // have no `address` in the table of kinds.
      handler: (component) =>
        router.redirectTo(addressOf(this.getPlace()!, `components/${component.COMPONENT_SEQ_NO}/edit`)),
    };
    return [
      { text: 'Delete', icon: 'trash-alt', kind: 'stop', handler: (record) => deleteRecord(record) },
      ...(kind === 'machineComponents' ? [edit as Action<PlantRecord>] : []),
    ];
  }

  protected override ready() {
    super.ready();
    const [place, kind, site] = [this.getPlace()!, this.getKind(), this.#site];
    const store = new ChainedStore<PlantRecord>({
      of: site.list(kind) as never,
      filters: [{ property: 'place', filterFn: isIn(place, kind) }],
      filterModel: filterOf(site, kind),
      sortModel: sortOf(site, kind),
    });
    this.setStore(this.keep(store));
    // A part names its asset, and leads there.
    if (kind === 'machineComponents')
      for (const event of ['data_changed', 'record_changed'] as const)
        this.keep(site.list('assets').on(event, () => this.redraw()));
    // The fields of the filter are followed by the numbers they have now, so when a provisional
    // number is replaced, `setAny` puts the new one into the filter, and the list doesn't go on
    // asking for a number that nobody has.
    const filter = store.filterModel;
    // A place that was made here, and by which people have filtered, gets another number from the server.
    this.follow(
      () => filter?.kind.fields.map(({ name }) => [name, site.numberNow(filter.get(name))]) ?? [],
      (values) => filter?.setAny(Object.fromEntries(values)),
    );
    this.onSeen(() => void QEL.lookForUnanswered(site));
  }

  /**
   * Shared by the look of a row and by the tap, so that a row is marked as leading onward exactly
   * when a tap has something to open. A component whose asset isn't found gives null and gets no
   * mark.
   */
  #opened(record: PlantRecord): PlantRecord | null {
    const { opens } = this.#shown;
    return opens ? opens(record) : record;
  }

  protected override classOf(record: PlantRecord) {
    return this.#opened(record) ? 'onward' : '';
  }

  protected override row(record: PlantRecord) {
    const { name, row } = this.#shown;
    return html`<span class="main"
      ><span class="name">${name ? record.get(name) : nameOf(record)}</span>${row?.(record)}</span
    >`;
  }

  protected override onListItemTap(record: PlantRecord) {
    const opened = this.#opened(record);
    // The place goes along as the third argument of the address; where nothing is to be opened,
    // null is returned and no address is built.
    return opened && router.redirectTo(addressOf(opened, '', this.getPlace()!));
  }
}
