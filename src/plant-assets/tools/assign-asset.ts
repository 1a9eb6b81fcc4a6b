import { inputsOf, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { Tray } from '../../components/panels/tray';
import { submit } from '../../components/submit';
import { each, record, text } from '../../data/record';
import { bindings, create, define, element } from '../../foundation/component';
import { choosePlace } from '../forms/moves';
import { beginningIn } from '../place';
import { PlaceFastFind } from '../place-fast-find';
import { QEL } from '../qel';
import type { Machine } from '../records/machine';

class Assignment extends record('plant asset assignment', {
  ...each(text(), ['ASSET_NO', 'transactionType', 'transactionNo']),
}) {}

const assignment = inputsOf(Assignment);

class AssignmentForm extends define(assignment.Form, {
  type: 'plant_form_assignment',
  eConfig: {
    ffAsset: assignment(PlaceFastFind, 'ASSET_NO', {
      kind: 'assets',
      placeholder: 'Select Asset',
      required: true,
    }),
    ffTransactionType: assignment(fastFind.ValidCodes, 'transactionType', {
      store: 'QELTRTP',
      placeholder: 'Transaction Type',
      required: true,
    }),
    txtTransactionNo: assignment(Text, 'transactionNo', {
      placeholder: 'Transaction Number',
      required: true,
    }),
  },
}) {}

/** Moves an asset of the site to a machine, and notes why. */
class AssignAsset extends define(Tray, {
  type: 'plant_panel_assign_asset',
  settings: { title: 'Select Asset', machine: null as Machine | null },
  eConfig: { form: element(AssignmentForm), btnSave: { text: 'Assign' } },
}) {
  static bindings = bindings<AssignAsset>({
    form: { ffAsset: (me) => ({ site: me.getMachine()!.within }) },
  });

  protected override save() {
    const machine = this.getMachine()!;
    return submit<Assignment>({
      form: this.getForm()!,
      send: ({ ASSET_NO, transactionType, transactionNo }) => {
        const site = machine.within!;
        // The server may have numbered it since it was chosen.
        const asset = site.find('assets', site.numberNow(ASSET_NO))!.deepClone();
        // What says whether it is in use stays.
        const { LOC_STATUS_CD: _, ...place } = beginningIn(machine, 'assets');
        // A line or store of another department isn't where the machine stands. One without a department leaves them.
        if (place.DEPARTMENT_ID) choosePlace(site, asset, 'DEPARTMENT_ID', place.DEPARTMENT_ID);
        // Nor is the bay of another machine, which nobody sees here.
        if (asset.MACHINE_ID !== machine.MACHINE_ID) asset.BAY_LOCATION = '';
        asset.set(place);
        return QEL.saveSiteEntity(asset, 'update', { transactionType, transactionNo });
      },
    });
  }
}

export const assignAsset = (machine: Machine) => create(AssignAsset, { machine, destroyOnHide: true }).show();
