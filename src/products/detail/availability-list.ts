import { bindings, Container, define, element, html, nothing } from '../../foundation/component';
import { formatQuantity } from '../../foundation/number';
import { List } from '../../components/list/list';
import { fastFind } from '../../components/lookups';
import { renewWhenSeen } from '../../components/renew-when-seen';
import { user } from '../../data/session/current';
import type { AvailabilityQuery } from '../links';
import { ProductLocations, type ProductLocation } from '../records/product-location';

/** The branches of a team; for anybody else the one that they choose. */
const ownBranches = () => (user.isTeam ? user.rollupNodes.getWhere('isBranch', true) : []);

/** What each location has of a product, for staff: as seen from their branch, or from one that they choose. */
export class AvailabilityList extends define(List<ProductLocation>, {
  type: 'products_list_availability',
  settings: {
    title: 'Product Availability',
    store: ProductLocations,
    disableTap: true,
    /** By which numbers the product is asked for. */
    asked: {} as Partial<Omit<AvailabilityQuery, 'name'>>,
  },
  eConfig: {
    pullRefresh: true,
    columnHeader: {
      headers: [
        { text: 'LOCATION', sort: 'TQ_LOC' },
        { text: 'AVAIL. QTY', sort: 'CALC_AVAIL_TO_SELL', isEnd: true },
      ],
    },
    header: element(Container, { docked: 'top', cls: 'form' }),
    ffLocation: element(fastFind.Location, {
      defaultToCurrent: false,
      store: { filters: [{ property: 'isBranch', value: true }] },
    }),
  },
  eLayout: [{ name: 'header', children: ['ffLocation'] }, '...'],
}) {
  static bindings = bindings<AvailabilityList>({
    params: (me) => ({ ...me.getAsked(), tqLoc: me.tqLoc }),
    emptyText: (me) => (me.tqLoc ? 'No data available' : 'Select a location to see who has it.'),
    header: { when: () => !user.isBranch && ownBranches().length !== 1 },
  });

  protected override ready() {
    super.ready();
    renewWhenSeen(this, () => [this.tqLoc ? this.getStore() : null]);
  }

  /** The branch that wants the goods; the list waits for it. */
  get tqLoc(): string {
    if (user.isBranch) return user.currentRollup!.id;
    return (this.getFfLocation()?.getValue() as string | null) || ownBranches()[0]?.id || '';
  }

  protected override groupOf({ GROUP_TYPE }: ProductLocation) {
    return GROUP_TYPE;
  }

  protected override classOf() {
    return 'level';
  }

  protected override row({ TQ_LOC, EXCESS_FLAG, CALC_AVAIL_TO_SELL }: ProductLocation) {
    return html`<span class="code">${TQ_LOC}</span> ${
        EXCESS_FLAG ? html`<span class="soft">Excess</span>` : nothing
      } <span class="amount end">${formatQuantity(CALC_AVAIL_TO_SELL)}</span>`;
  }
}
