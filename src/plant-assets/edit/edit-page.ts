import { Form, FormFooter } from '../../components/fields';
import { submit } from '../../components/submit';
import { session } from '../../data/session/current';
import { bindings, Container, define, Display, element } from '../../foundation/component';
import { AssetLocationInfo } from '../forms/asset-forms';
import { isAway } from '../forms/moves';
import { isThere } from '../place';
import { QEL } from '../qel';
import { Asset } from '../records/asset';
import type { PlantRecord } from '../records/fields';
import { refuse, siteOf } from '../save';

/** Whether another asset of the same customer has the serial number; the company may know some without one. */
const isDouble = (edited: Asset, original: PlantRecord) =>
  !!edited.SERIAL_NO &&
  siteOf(edited)
    .list('assets')
    .getWhere({ SERIAL_NO: edited.SERIAL_NO, CUST_NO: edited.CUST_NO })
    .some((each) => each !== original);

/** Changes a record of a site, or creates one, by the form that it is given. */
export class EditPage extends define(Container, {
  type: 'plant_page_edit',
  settings: { scrollable: true },
  eConfig: {
    gone: element(Display, { data: 'No data available', cls: 'empty' }),
    form: element(Form<PlantRecord>),
    footer: element(FormFooter),
  },
}) {
  static bindings = bindings<EditPage>({
    gone: { when: (me) => me.isGone },
    form: { hidden: (me) => me.isGone },
    footer: {
      when: (me) => !me.isGone,
      btnSave: (me) => ({ handler: () => me.save(), disabled: me.mustWait }),
    },
  });

  /** Somebody has deleted it meanwhile; a new record isn't in its site yet. */
  get isGone() {
    const original = this.getForm()?.getOriginal();
    return !!original?.within && !isThere(original);
  }

  /** Only the server can move something to a supplier. */
  get mustWait() {
    const form = this.getForm();
    return form instanceof AssetLocationInfo && isAway(form.getValue()) && !session.isOnline;
  }

  save() {
    const form = this.getForm()!;
    const why = form instanceof AssetLocationInfo ? form.transaction : {};
    return submit<PlantRecord, PlantRecord>({
      form,
      send: async (edited) => {
        if (edited instanceof Asset && isDouble(edited, form.getOriginal()!))
          return refuse('Serial Number already exists');
        return QEL.saveSiteEntity(edited, edited.phantom ? 'create' : 'update', why);
      },
      made: (held) => held.getData(true),
      leave: this,
    });
  }
}
