import { Select } from '../../components/fields';
import { type DataRecord, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { user } from '../../data/session/current';
import { store, type StoreClass, type StoreSettings } from '../../data/store';
import { element } from '../../foundation/component';
import { alertCategories, alertTypes } from '../operations';

/** A team is offered others than a branch. */
const offered = <R extends DataRecord>(settings: StoreSettings<R>) =>
  class extends store<R>({ ...settings, autoLoad: true }) {
    readonly #stop = user.on('rollup_changed', (_user, to, from) => {
      if (!!to?.isTeam !== !!from?.isTeam) void this.reload();
    });

    override end() {
      this.#stop();
      super.end();
    }
  };

export class AlertCategory extends record('alert category', { ID: number(), NAME: text() }) {}
export class AlertType extends record('alert type', { CATEGORY_CD: number() }, { base: AlertCategory }) {}

export const Categories = offered({ model: AlertCategory, source: serverSource(alertCategories) });
/** What people can make rules of. */
export const AlertTypes = offered({ model: AlertType, source: serverSource(alertTypes) });

const filterBy = (label: string, list: StoreClass<any>) =>
  number({
    isFilter: true,
    allowNull: true,
    inputConfig: element(Select, {
      label,
      store: list,
      displayField: 'NAME',
      valueField: 'ID',
      clearable: true,
    }),
  });

/** For a list that goes over from a branch to a team or back, where a kind that was chosen may not be offered. */
export const anyKind = { CATEGORY_CD: null, TYPE_CD: null };

/** Filters of alerts, and of the rules that raise them. */
export const kindOfAlert = {
  CATEGORY_CD: filterBy('Alert Category', Categories),
  TYPE_CD: filterBy('Alert Type', AlertTypes),
};
