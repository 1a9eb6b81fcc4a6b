import { FastFind } from '../components/lookups/fast-find';
import { ChainedStore, type StoreSettings } from '../data/store';
import { bindings, define } from '../foundation/component';
import { kinds, wordFor, type KindName } from './kinds';
import { recordIn } from './place';
import type { PlantSite } from './plant-site';

/** Finds a record of an open site, such as the machine at which an asset stands; no server is asked. */
export class PlaceFastFind extends define(FastFind, {
  type: 'qel_field_place_fast_find',
  settings: {
    site: null as PlantSite | null,
    kind: 'machines' as KindName,
    /** Offers only records with these values; an empty one leaves the choice open. */
    within: {} as Readonly<Record<string, string>>,
    queryMode: 'local' as const,
    queryParam: 'FULL_DISPLAY',
    displayField: 'FULL_DISPLAY',
    anyMatch: true,
  },
}) {
  static bindings = bindings<PlaceFastFind>({
    placeholder: (me) => `Select ${wordFor(me.getSite()?.site ?? null, me.getKind())}`,
  });

  /** The number of one machine at the server may be that of another one in the plant. */
  protected override get rules() {
    return { ...super.rules, hidesValues: true };
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getSite(), this.getKind()] as const,
      ([, kind]) => {
        this.setValueField(kinds[kind].model.idProperty);
        this.setStore({});
      },
    );
    // The server may number a place after it was chosen. One that nobody can see any more leaves the choice open.
    const numberOf = (property: string, value: string) => {
      const [site, kind] = [this.getSite(), kinds[this.getKind()].names?.[property] as KindName];
      if (!site || !value || !site.site[kinds[kind].keptFlag!]) return '';
      return recordIn(site, kind, site.numberNow(value))?.id ?? '';
    };
    this.follow(
      () => {
        const values = Object.entries(this.getWithin());
        const filters = values.map(([property, value]) => ({
          property,
          value: numberOf(property, value),
          exactMatch: true,
        }));
        return [this.getStore(), filters] as const;
      },
      ([store, filters]) => store?.filter(filters),
    );
  }

  protected override makeStore(given: StoreSettings<any>) {
    const site = this.getSite();
    return site && new ChainedStore<any>({ of: site.list(this.getKind()) as never, ...given });
  }
}
