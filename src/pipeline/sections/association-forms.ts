/*
 * Builds the forms in which an opportunity's manufacturers and product groups are edited. Each of
 * the two exported forms binds a list to one association store of the opportunity, and every item
 * of the list holds a small form for one association. That inner form has a lookup bound to the
 * number, and the name belonging to it is written to the record when an entry is chosen. Number
 * and name thus change together in the same record.
 */
import { inputsOf } from '../../components/fields';
import { ComponentList, ListItem } from '../../components/list/component-list';
import { fastFind } from '../../components/lookups';
import type { ManufacturerCode, ProductGroupCode } from '../../data/code-lists/code-records';
import { bindings, define, Display, element, html } from '../../foundation/component';
import { Association, Opportunity } from '../records/opportunity';

const association = inputsOf(Association);

class ManufacturerForm extends define(association.Form, {
  type: 'project_tracking_form_manufacturer',
  eConfig: {
    selManufacturer: association(fastFind.Manufacturers, 'MFR_CTL_NO', {
      label: 'Manufacturer',
      placeholder: 'Manufacturer',
      includeAll: true,
      required: true,
    }),
  },
}) {
  /**
   * Shows the name stored in the record, so the field has a text to show from the record itself
   * and not just a number.
   */
  static bindings = bindings<ManufacturerForm>({
    selManufacturer: { displayValue: (me) => me.getValue().MFR_NAME },
  });

  protected override ready() {
    super.ready();
    // The list shows a number before the name, which is none of it.
    this.getSelManufacturer()!.on('before_select', (_field, chosen) => {
      this.getValue().MFR_NAME = (chosen as ManufacturerCode).name;
    });
  }
}

class GroupForm extends define(association.Form, {
  type: 'project_tracking_form_product_group',
  eConfig: {
    selGroup: association(fastFind.ValidCodesTree, 'PRODUCT_GROUP_NO', {
      label: 'Product Group',
      placeholder: 'Product Group',
      store: { codeType: 'valid_codes_product_group_codes' },
      required: true,
    }),
  },
}) {
  static bindings = bindings<GroupForm>({
    selGroup: { displayValue: (me) => me.getValue().PRODUCT_GROUP_DESC },
  });

  protected override ready() {
    super.ready();
    // The server may write it in capitals.
    this.getSelGroup()!.on('before_select', (_field, chosen) => {
      this.getValue().PRODUCT_GROUP_DESC = (chosen as ProductGroupCode).text;
    });
  }
}

class ManufacturerItem extends define(ListItem, {
  type: 'project_tracking_manufacturer_association_list_item',
  eConfig: { form: element(ManufacturerForm) },
}) {}
class GroupItem extends define(ListItem, {
  type: 'project_tracking_group_association_list_item',
  eConfig: { form: element(GroupForm) },
}) {}

/**
 * Separate from the inputs above: these forms have the whole opportunity as their value, the inner
 * ones a single association.
 */
const opportunity = inputsOf(Opportunity);

/** For whoever can't add any. */
class None extends define(Display, { type: 'project_tracking_no_associations' }) {
  override template() {
    return html`<p class="empty">No data available</p>`;
  }
}

export class ManufacturersForm extends define(opportunity.Form, {
  type: 'project_tracking_manufacturers',
  eConfig: {
    list: element(ComponentList, {
      item: element(ManufacturerItem),
      btnAdd: { text: 'Add Manufacturer', docked: 'top' },
    }),
    none: element(None),
  },
}) {
  /**
   * The list works on the opportunity's own store, so rows added or changed there are part of the
   * record. The note appears only if the form is read-only and the store has no rows; whoever may
   * edit sees the list with its button instead.
   */
  static bindings = bindings<ManufacturersForm>({
    list: { store: (me) => me.getValue().ASSOCIATIONS_MFR, readOnly: (me) => me.getReadOnly() },
    none: { when: (me) => me.getReadOnly() && !me.getValue().ASSOCIATIONS_MFR.count },
  });
}

export class GroupsForm extends define(opportunity.Form, {
  type: 'project_tracking_groups',
  eConfig: {
    list: element(ComponentList, {
      item: element(GroupItem),
      btnAdd: { text: 'Add Product Group', docked: 'top' },
    }),
    none: element(None),
  },
}) {
  /**
   * The same rules as for manufacturers, over the store of product groups. The list and the note
   * must look at the same store, or the note could stand beside a filled list.
   */
  static bindings = bindings<GroupsForm>({
    list: { store: (me) => me.getValue().ASSOCIATIONS_GRP, readOnly: (me) => me.getReadOnly() },
    none: { when: (me) => me.getReadOnly() && !me.getValue().ASSOCIATIONS_GRP.count },
  });
}
