/*
 * Narrows the sites of the device and of the server to one location or team, and describes the
 * fields by which they can be filtered and sorted. The list calls `choose` whenever location,
 * connection or search text changes, and that call sets the parameters of both sources and the
 * search filter.
 */
import { Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { SortList } from '../../components/sorting';
import type { DualStoreSettings } from '../../data/local/dual-store';
import { any, record, text } from '../../data/record';
import type { RollupNode } from '../../data/session/rollup-node';
import { element } from '../../foundation/component';
import { areEqual } from '../../foundation/values';
import type { Site } from '../records/site';
import { Sites } from '../stores';

class SitesFilter extends record('plant sites filter', {
  PRIMARY_CUSTOMER: text({
    isFilter: true,
    inputConfig: element(fastFind.Customer, { label: 'Customer', selType: null }),
  }),
  SITE_ID: text({ isFilter: true, inputConfig: element(Text, { label: 'Site ID' }) }),
}) {}

class SitesSort extends record('plant sites sort', {
  sortOptions: any({
    default: { property: 'SITE_NAME', direction: 'ASC' },
    isSort: true,
    inputConfig: element(SortList, {
      fields: [
        { value: 'CUSTOMER_NAME', text: 'Customer Name' },
        { value: 'CUSTOMER_SITE_ID', text: 'Customer Site ID' },
        { value: 'SITE_ID', text: 'Site ID' },
        { value: 'SITE_NAME', text: 'Site Name' },
      ],
    }),
  }),
}) {}

/** The sites of a location, and of those below it that the person may see. */
export class SitesOfPlace extends Sites {
  /**
   * Settings from outside are spread last and so replace these defaults.
   */
  constructor(settings: DualStoreSettings<Site> = {}) {
    super({
      paging: true,
      filterModel: SitesFilter,
      sortModel: SitesSort,
      requiredParams: 'PRIMARY_TQ_LOC',
      ...settings,
    });
  }

  /** Without a connection only those on this device, which can be searched then. */
  choose(place: RollupNode | null, isOnline: boolean, query: string) {
    // A team is named by its id, any other place by its `rollupChildren`. One of the two stays
    // null, and without a place both are.
    const [PRIMARY_TQ_LOC, TEAM_ID] = place?.isTeam
      ? [null, place.id]
      : [place?.rollupChildren ?? null, null];
    // A parameter that was never set counts as null, so a first call without a place isn't taken
    // for a change.
    const before = [this.fetchParam('PRIMARY_TQ_LOC') ?? null, this.fetchParam('TEAM_ID') ?? null];
    // An account of the place before would leave nothing here.
    if (!areEqual([PRIMARY_TQ_LOC, TEAM_ID], before)) this.narrowTo({ PRIMARY_CUSTOMER: '' });
    this.setRequiredParams(TEAM_ID ? 'TEAM_ID' : 'PRIMARY_TQ_LOC');
    // Null offline, which leaves the server's list without the parameter that `Sites` requires for
    // it.
    this.setSecondaryParams({ USER_TQ_LOC: isOnline && place ? place.id : null });
    this.setParams({ PRIMARY_TQ_LOC, TEAM_ID });
    // An empty text disables the filter, so nothing typed offline narrows the list online.
    this.setQuery(isOnline ? '' : query);
  }
}
