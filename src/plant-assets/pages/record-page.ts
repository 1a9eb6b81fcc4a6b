import { ActionPanel } from '../../components/panels/action-panel';
import { Tools } from '../../components/tools/tools';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { mayChange } from '../access';
import { headers } from '../displays/headers';
import { kindOf, wordFor, type KindName } from '../kinds';
import { isThere, nameOf } from '../place';
import type { PlantRecord } from '../records/fields';
import { deleteRecord } from '../tools/delete-record';
import { recordActions } from '../tools/record-actions';
import { toolsOf } from '../tools/tools';

/** What the page of a record is about: all of it, or where it stands, or how it is marked. */
export type Aspect = '' | 'location' | 'tag';

const subTitles = { location: 'Location', tag: 'Tag' };

class RecordHeader extends define(Display, {
  type: 'plant_record_header',
  settings: { record: null as PlantRecord | null, aspect: '' as Aspect },
}) {
  static css = 'section';

  override template() {
    const record = this.getRecord();
    if (!record) return html`<p class="empty">No data available</p>`;
    return headers[kindOf(record)]?.[this.getAspect()]?.(record as never) ?? nothing;
  }
}

/** A site or a record of it, with what belongs to it. */
export class RecordPage extends define(Container, {
  type: 'plant_page_record',
  settings: {
    scrollable: true,
    record: null as PlantRecord | null,
    /** Named while there is no record. */
    kind: 'sites' as KindName,
    aspect: '' as Aspect,
    /** Through which the person came here; the site without one. */
    place: null as PlantRecord | null,
  },
  eConfig: {
    header: element(RecordHeader),
    tools: element(Tools, { cls: 'form' }),
    actionPanel: element(ActionPanel),
  },
}) {
  static css = 'paper';
  static bindings = bindings<RecordPage>({
    title: (me) =>
      me.record ? nameOf(me.record) : wordFor(me.getPlace()?.within?.site ?? null, me.getKind()),
    subTitle: (me) => {
      const [aspect, place] = [me.getAspect(), me.getPlace()];
      return aspect ? subTitles[aspect] : place ? nameOf(place) : '';
    },
    header: {
      when: ({ record }) => !record || kindOf(record) in headers,
      record: (me) => me.record,
      aspect: (me) => me.getAspect(),
    },
    tools: {
      when: (me) => !!me.record && !me.getAspect(),
      subject: (me) => me.record,
      tools: (me) => (me.record ? toolsOf(me.record) : []),
    },
    actionPanel: {
      when: (me) => !!me.record && mayChange(kindOf(me.record)),
      actions: (me) => (me.record ? recordActions(me, me.record, me.getAspect()) : []),
    },
  });

  #isDeleting = false;

  /** Null once somebody has deleted it; who does so here sees it until the page is left. */
  get record(): PlantRecord | null {
    const record = this.getRecord();
    return record && (isThere(record) || this.#isDeleting) ? record : null;
  }

  async delete() {
    this.#isDeleting = true;
    this.#isDeleting = await deleteRecord(this.getRecord()!, this);
  }
}
