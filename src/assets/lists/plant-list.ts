/*
 * Lists the records of one kind that lie in a given place, and opens the page of the one that is
 * tapped. The records come from the site that holds the place, through a chained store that
 * narrows them to the place and applies the chosen filter and order.
 */
import { List } from '../../components/list/list';
import { ChainedStore } from '../../data/store';
import { bindings, define, html } from '../../foundation/component';
import { addressOf } from '../addresses';
import { filterOf, sortOf } from '../choices';
import { wordForAll, type KindName } from '../kinds';
import { isIn, nameOf } from '../place';
import type { PlantRecord } from '../records/fields';
import { router } from '../../foundation/router';

/** The records of a kind in a place. */
export class PlantList extends define(List<PlantRecord>, {
  type: 'plant_list',
  settings: { kind: 'assets' as KindName, place: null as PlantRecord | null },
  eConfig: { rowSearch: { searched: ['FULL_DISPLAY'] } },
}) {
  static bindings = bindings<PlantList>({
    // The place must belong to a site: `within` is used unchecked here and in `ready`.
    title: (me) => wordForAll(me.getPlace()!.within!.site, me.getKind()),
    subTitle: (me) => nameOf(me.getPlace()!),
  });

  protected override ready() {
    super.ready();
    const [place, kind] = [this.getPlace()!, this.getKind()];
    const site = place.within!;
    // The fixed filter keeps to the place, whereas the chosen filter and order are looked up by
    // site and kind alone, whatever the place.
    const store = new ChainedStore<PlantRecord>({
      of: site.list(kind) as never,
      filters: [{ property: 'place', filterFn: isIn(place, kind) }],
      filterModel: filterOf(site, kind),
      sortModel: sortOf(site, kind),
    });
    this.setStore(this.keep(store));
  }

  protected override classOf() {
    return 'leads';
  }

  protected override row(record: PlantRecord) {
    return html`<span class="main"><span class="name">${nameOf(record)}</span></span>`;
  }

  protected override onListItemTap(record: PlantRecord) {
    // The place goes into the address along with the record, so the same record can be reached
    // from different places.
    return router.redirectTo(addressOf(record, '', this.getPlace()!));
  }
}
