import type { DataRecord } from '../../data/record';
import type { Store } from '../../data/store';
import { bindings, define, element } from '../../foundation/component';
import { ListState } from '../list/list-state';
import { renewShown } from '../list/outdated';
import { MapView, type Place } from './map-view';

/** Where the rows of a list are, as far as they are known. It says what couldn't be loaded: nobody may take a part for all. */
export abstract class ListMap<Row extends DataRecord> extends define(MapView, {
  type: 'list_map',
  settings: { store: null as Store<any> | null },
  eConfig: { state: element(ListState) },
}) {
  static bindings = bindings<ListMap<any>>({
    state: { store: (me) => me.getStore() },
    places: (me) => (me.getStore()?.rows ?? []).flatMap((row) => me.placeOf(row) ?? []),
  });

  protected override ready() {
    super.ready();
    // As a list does: colleagues may have gone on meanwhile.
    this.onSeen((isNew) => {
      const store = this.getStore();
      if (isNew && store && !store.isAwaited) void renewShown(store);
    });
  }

  protected abstract placeOf(row: Row): Place | null;
}
