import { List } from '../../components/list/list';
import { MasterNavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';
import { placeOfPage } from '../../data/session/place-of-page';
import { bindings, type Component, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { SummaryList, type DisplayMode } from './summary-list';

/** How many transactions a location has, beside what a tap on them leads to. */
export class SummariesView extends define(MasterNavContainer, {
  type: 'om_page_transactions_summaries',
  settings: {
    /** The person's own location without it, also when that changes. */
    tqLoc: null as string | null,
    /** What the figures of all its lists are. */
    displayMode: 'qty' as DisplayMode,
  },
  eConfig: { titlebar: null, master: element(SummaryList) },
}) {
  static bindings = bindings<SummariesView>({
    master: {
      asked: (me) => ({ tqLoc: me.place ?? undefined }),
      shown: (me) => me.shown as SummaryList | null,
      openFirst: (me) => me.isFree,
    },
  });

  /** Back from an order at one of its branches, managers look at their region. */
  readonly #here = placeOfPage(user);

  protected override ready() {
    super.ready();
    // Whoever pulls the list down to refresh it means what it led to as well.
    this.getMaster()!.on('list_store_load', (list) => {
      if (list.getPullRefresh()?.getState() === 'loading' && screen.isWide)
        for (const each of this.pages) if (each instanceof List) void each.getStore()?.reload();
    });
  }

  override get place() {
    return this.getTqLoc() ?? this.#here()?.id ?? null;
  }

  /** The transactions of another location stand beside a list of that one. */
  override takes(page: Component) {
    if (!super.takes(page)) return false;
    return page instanceof SummaryList || page.getBeside()!.given.tqLoc === this.place;
  }
}
