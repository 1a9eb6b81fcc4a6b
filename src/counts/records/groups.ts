import { Select } from '../../components/fields';
import { DualStore, type DualStoreSettings } from '../../data/local/dual-store';
import { LocalTableSource } from '../../data/local/local-table-source';
import { mergeOutside } from '../../data/local/merge-outside';
import { type DataRecord, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { user } from '../../data/session/current';
import type { LoadRequest } from '../../data/store';
import { element } from '../../foundation/component';
import { countTypeOf } from '../kinds';
import { inventoryLists } from '../operations';
import { Group } from './group';

class GroupFilter extends record('count groups filter', {
  COUNT_COMPLETED: text({
    default: 'N',
    isFilter: true,
    inputConfig: element(Select, {
      label: 'Count Status',
      placeholder: 'Select Status',
      options: [
        { text: 'Open', value: 'N' },
        { text: 'Completed', value: 'Y' },
        { text: 'All', value: '' },
      ],
    }),
  }),
}) {}

/** The groups on this device; of those that a list doesn't ask for it knows what has been counted in them. */
class GroupsOnDevice extends LocalTableSource {
  others = new Map<unknown, Group>();

  override async load(request: LoadRequest) {
    const [asked, all] = await Promise.all([
      super.load(request),
      super.load({ params: {}, filters: [], sorters: [] }),
    ]);
    const rows = (asked.rows as Group[]).filter(({ isVisible }) => isVisible);
    const known = new Set(rows.map(({ id }) => id));
    this.others = new Map((all.rows as Group[]).map((group) => [group.id, group]));
    for (const id of known) this.others.delete(id);
    return { ...asked, rows };
  }
}

/** The count groups of a location or team: those on this device, then those that the server lists. */
export class Groups extends DualStore<Group> {
  readonly #onDevice: GroupsOnDevice;

  constructor(settings: DualStoreSettings<Group> = {}) {
    const source = new GroupsOnDevice(Group, 'COUNT_GROUPS');
    super({
      model: Group,
      source,
      secondary: serverSource(inventoryLists.groups),
      remoteFilter: true,
      secondaryFiltersAsParams: true,
      secondaryRequiredParams: user.isUldaUser ? ['tqLoc'] : [],
      filterModel: GroupFilter,
      sorters: [{ property: 'NAME' }],
      autoLoad: true,
      ...settings,
    });
    this.#onDevice = source;
  }

  /** Staff see the groups of one place; customers their own, wherever they are. */
  choose(tqLoc: string | null, countType: string | null = null) {
    const { plans, codes } = countTypeOf(countType) ?? {};
    const place = user.isTeam ? 'TEAM_ID' : 'TQ_LOC';
    this.setRequiredParams(user.isUldaUser ? place : []);
    this.setSecondaryParams({ tqLoc, countTypes: codes });
    this.setParams({
      TEAM_ID: null,
      TQ_LOC: null,
      PLAN_TYPE: plans ?? null,
      ...(user.isUldaUser && { [place]: tqLoc }),
    });
  }

  /** One group by its key, from this device or else from the server; null when neither has it. */
  async find(id: string): Promise<Group | null> {
    await this.load({ skipSecondaryLoad: true });
    const here = this.getById(id) ?? this.#onDevice.others.get(id);
    if (here?.isVisible && !here.COUNT_COMPLETED) return here;
    await this.load();
    return this.getById(id);
  }

  override loadRawData(rows: readonly object[], append?: boolean) {
    super.loadRawData(
      rows.map((row) => this.#asOnDevice(row)),
      append,
    );
  }

  /** A group keeps what was counted in it, whether a branch or a team has it on this device. */
  #asOnDevice(row: object) {
    const known = row instanceof Group && row.phantom ? this.#onDevice.others.get(row.id) : null;
    if (known) mergeOutside(known, row as DataRecord);
    return known ?? row;
  }
}
