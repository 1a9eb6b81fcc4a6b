import { bindings, define, html, nothing } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { List } from '../../components/list/list';
import { user } from '../../data/session/current';
import { ProductLocations, type ProductLocation } from '../records/product-location';

/** What each location has of a product, for staff. */
export class AvailabilityList extends define(List<ProductLocation>, {
  type: 'products_list_availability',
  settings: { title: 'Product Availability', disableTap: true, itemNo: '', mfrCtlNo: '', groupSerial: '' },
}) {
  static bindings = bindings<AvailabilityList>({});

  protected override ready() {
    super.ready();
    const store = this.keep(new ProductLocations({ autoLoad: true }));
    this.follow(
      () => ({ ...this.product, tqLoc: this.tqLoc }),
      (params) => store.setParams(params),
    );
    this.setStore(store);
  }

  get product() {
    return { itemNo: this.getItemNo(), mfrCtlNo: this.getMfrCtlNo(), groupSerial: this.getGroupSerial() };
  }

  /** Where the goods are wanted. */
  get tqLoc(): string {
    const { currentRollup } = user;
    if (currentRollup?.isBranch) return currentRollup.id;
    return (currentRollup?.isTeam && user.rollupNodes.rows.find((node) => node.isBranch)?.id) || '';
  }

  protected override groupOf({ GROUP_TYPE }: ProductLocation) {
    return GROUP_TYPE;
  }

  protected override row({ TQ_LOC, EXCESS_FLAG, CALC_AVAIL_TO_SELL }: ProductLocation) {
    return html`<span class="name">${TQ_LOC}</span>
      ${EXCESS_FLAG ? html`<span class="soft">Excess</span>` : nothing}
      <span class="end">${formatNumber(CALC_AVAIL_TO_SELL, { separators: true, decimals: 0 })}</span>`;
  }
}
