import { DualStore, type DualStoreSettings } from '../data/local/dual-store';
import { LocalTableSource } from '../data/local/local-table-source';
import { record, text } from '../data/record';
import { serverSource } from '../data/request/server-source';
import { silentLoads, store, Store, type StoreSettings } from '../data/store';
import { kinds } from './kinds';
import { plantLists } from './operations';
import { Site } from './records/site';

/**
 * The sites on this device, then those that the server lists for `USER_TQ_LOC`. What the server lists isn't stored: a
 * site is on the device once it has been opened.
 */
export class Sites extends DualStore<Site> {
  constructor(settings: DualStoreSettings<Site> = {}) {
    super({
      model: Site,
      source: new LocalTableSource(Site, kinds.sites.table),
      secondary: serverSource(plantLists.sites),
      secondaryRequiredParams: ['USER_TQ_LOC'],
      secondaryFiltersAsParams: true,
      remoteFilter: true,
      remoteSort: true,
      loadDefer: 500,
      ...settings,
    });
  }

  /** Searches what people know of a site, anywhere in it. */
  setQuery(query: string) {
    this.filter({ id: 'query', property: 'query', value: query, disabled: !query });
  }
}

/** A set of attributes that was saved for use with other assets, or that belongs to an item. */
export class AttributeTemplate extends record('plant attribute template', {
  NAME: text(),
  TEMPLATE_ID: text(),
  ITEM_ID: text(),
}) {
  get DISPLAY() {
    return this.NAME || this.ITEM_ID;
  }
  get VALUE() {
    return this.TEMPLATE_ID || this.ITEM_ID;
  }
}

/** "A" of attributes, "I" of items, "T" of the taxonomy. */
export type TemplateType = 'A' | 'I' | 'T';

export const templatesOf = (type: TemplateType, settings: StoreSettings<AttributeTemplate> = {}) =>
  new Store({
    model: AttributeTemplate,
    source: serverSource(type === 'A' ? plantLists.attributeTemplates : plantLists.itemTemplates),
    ...settings,
    params: { ...settings.params, ...(type !== 'A' && { TEMPLATE_TYPE: type }) },
  });

/** A storeroom of the distributor. */
export class TQStoreroom extends record('plant distributor storeroom', {
  CUSTOMER_NAME: text(),
  CUSTOMER_NO: text(),
  ID: text(),
  OPEN_CLOSED: text(),
  STOREROOM_NAME: text(),
  STOREROOM_NO: text(),
  STOREROOM_TYPE: text(),
  TQ_LOC: text(),
}) {
  get FULL_DISPLAY() {
    return `${this.TQ_LOC}-${this.STOREROOM_NO} - ${this.STOREROOM_NAME}`;
  }
}

/** Those of a branch, the parameter `tqLoc`. */
export const TQStorerooms = store({
  model: TQStoreroom,
  source: serverSource(plantLists.storerooms),
  requiredParams: 'tqLoc',
  autoLoad: true,
  ...silentLoads,
});
