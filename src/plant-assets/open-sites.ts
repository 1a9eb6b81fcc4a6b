import { device, type Device } from '../device/device';
import { PlantSite } from './plant-site';

interface Open {
  readonly site: PlantSite;
  holders: number;
}

const all = new WeakMap<Device, Map<string, Open>>();

const openHere = () => {
  const found = all.get(device) ?? new Map<string, Open>();
  all.set(device, found);
  return found;
};

/** The sites in use: whoever opens one gets the same records. */
export const openSites = {
  hold(id: string): PlantSite {
    const here = openHere();
    const open = here.get(id) ?? { site: new PlantSite(id), holders: 0 };
    here.set(id, open);
    open.holders++;
    return open.site;
  },

  release(site: PlantSite) {
    const here = openHere();
    const open = here.get(site.id);
    // What was begun on another device may end only now.
    if (open?.site !== site || --open.holders > 0) return;
    here.delete(site.id);
    site.end();
  },

  /** A site stays open until something is done with it, though everybody may leave it meanwhile. */
  async during<T>({ id }: PlantSite, step: () => Promise<T>): Promise<T> {
    const site = openSites.hold(id);
    try {
      return await step();
    } finally {
      openSites.release(site);
    }
  },

  ids: () => [...openHere().keys()],

  find: (id: string) => openHere().get(id)?.site ?? null,
};
