import { FastFind } from '../components/lookups/fast-find';
import { ChainedStore } from '../data/store';
import { define } from '../foundation/component';
import { kinds, type KindName } from './kinds';
import type { PlantSite } from './plant-site';

/** Finds a record of an open site, such as the machine at which an asset stands; no server is asked. */
export class PlaceFastFind extends define(FastFind, {
  type: 'qel_field_place_fast_find',
  settings: {
    site: null as PlantSite | null,
    kind: 'machines' as KindName,
    queryMode: 'local' as const,
    queryParam: 'FULL_DISPLAY',
    displayField: 'FULL_DISPLAY',
    anyMatch: true,
  },
}) {
  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getSite(), this.getKind()] as const,
      ([site, kind]) => {
        this.setValueField(kinds[kind].model.idProperty);
        this.setStore(site && new ChainedStore({ of: site.list(kind) as never }));
      },
    );
  }
}
