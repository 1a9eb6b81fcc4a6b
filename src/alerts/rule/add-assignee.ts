/*
 * Shows a tray in which one person or group is looked up and handed to the "add" callback. The
 * kind, "E" or "G", steers the look-up: it decides which store is searched, under which parameter
 * and whether that happens on the server or here. Choosing a result calls the callback and hides
 * the tray, which destroys it, so a tray serves for one choice.
 */
import { Radio } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { Tray } from '../../components/panels/tray';
import { each, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { bindings, Bound, Container, define, element, html, nothing } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { subscriberGroups, subscriberSearch } from '../operations';

/** Somebody who can get alerts: "E" for staff, "G" for a group. */
export class Person extends record('alert subscriber', {
  ...each(text(), ['ID', 'TYPE', 'EMAIL']),
  DISPLAY_NAME: text({ convert: toProperCase }),
}) {}

/**
 * A group that comes without a TYPE gets "G", so the picker doesn't write an ID behind its name
 * and the list of assignees stores the right kind.
 */
class Group extends record('alert subscriber group', { TYPE: text({ default: 'G' }) }, { base: Person }) {}

const people = { model: Person, source: serverSource(subscriberSearch), params: { SEARCH_TYPE: 'E' } };
const groups = { model: Group, source: serverSource(subscriberGroups), autoLoad: true };

/** Finds one more person or group. */
export class AddAssignee extends define(Tray, {
  type: 'alerts_subscriber_fast_find',
  settings: {
    title: 'Add Assignee',
    destroyOnHide: true,
    kind: 'E',
    add: null as ((person: Person) => unknown) | null,
  },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    radKind: element(Radio, {
      across: true,
      errorName: 'Kind',
      options: [
        { text: 'Employees', value: 'E' },
        { text: 'Groups', value: 'G' },
      ],
    }),
    find: element(fastFind.FastFind, {
      placeholder: 'Enter Name',
      anyMatch: true,
      displayField: 'DISPLAY_NAME',
      valueField: 'ID',
      collapsePicker: false,
      // Staff can share a name, so the ID stands behind it; groups go without.
      pickerTpl: ({ DISPLAY_NAME, TYPE, ID, EMAIL }: Person) =>
        html`<span class="main"
          ><span class="name">${DISPLAY_NAME}${TYPE === 'E' ? ` - ${ID}` : nothing}</span
          ><span class="soft small">${EMAIL}</span></span
        >`,
    }),
    footer: null,
    btnCancel: null,
    btnSave: null,
  },
  eLayout: ['...', { name: 'fields', children: ['radKind', 'find'] }],
}) {
  static bindings = bindings<AddAssignee>({
    radKind: {
      value: new Bound<unknown, AddAssignee>(
        (me) => me.getKind(),
        (kind, me) => me.setKind(kind as string),
      ),
    },
    find: {
      // The groups are few: they are here, and searched here.
      queryMode: (me) => (me.getKind() === 'G' ? 'local' : 'remote'),
      queryParam: (me) => (me.getKind() === 'G' ? 'DISPLAY_NAME' : 'QUERY'),
      // Store, mode and parameter all depend on the kind and must change together: a local search
      // needs the groups loaded, which their autoLoad sees to.
      store: (me) => (me.getKind() === 'G' ? groups : people),
    },
  });

  /**
   * A change of kind refreshes the filter and selection of the look-up, as what was found belongs
   * to the other store.
   */
  protected override ready() {
    super.ready();
    const find = this.getFind()!;
    this.on('show', () => find.focus());
    this.follow(
      () => this.getKind(),
      () => find.refreshFilterAndSelect(),
    );
    find.on('select', (_find, [found]) => {
      // An empty selection adds nothing and leaves the tray open.
      if (!found) return;
      // The callback comes before hide(), because hiding destroys the tray.
      this.getAdd()?.(found as Person);
      this.hide();
    });
  }
}
