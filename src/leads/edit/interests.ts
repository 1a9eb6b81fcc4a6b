/*
 * Builds the two lists in which the interests of a lead are edited, one for manufacturers and one
 * for product groups. Each row is a small form around one Interest, bound to its key but showing
 * its name. Both lists share a base that puts the text from the upload above the list; they add
 * their kind of row and button, and bind text and list to the matching fields of the lead.
 */
import { type Form, inputsOf } from '../../components/fields';
import { ComponentList, ListItem } from '../../components/list/component-list';
import { fastFind } from '../../components/lookups';
import { bindings, define, Display, element, field, html } from '../../foundation/component';
import { Interest, Lead } from '../records/lead';

/**
 * Inputs made with this one belong to a single row, those made with the next one to the whole
 * lead.
 */
const interest = inputsOf(Interest);
const lead = inputsOf(Lead);

/** It comes along with what is chosen. */
const nameOfChosen = field((form: Form<Interest>) => form.getValue(), 'name');

class ManufacturerForm extends define(interest.Form, {
  type: 'leads_form_manufacturer',
  eConfig: {
    selKey: interest(fastFind.Manufacturers, 'key', {
      placeholder: 'Manufacturer',
      queryParam: 'name',
      displayField: 'name',
    }),
  },
}) {
  /**
   * The field holds the key but shows the name: with key 10013 and name Halvorn it reads
   * "Halvorn". The name is taken from the row's own record, not looked up by the key.
   */
  static bindings = bindings<ManufacturerForm>({
    selKey: { displayValue: nameOfChosen },
  });
}

class GroupForm extends define(interest.Form, {
  type: 'leads_form_product_group',
  eConfig: {
    selKey: interest(fastFind.ValidCodesTree, 'key', {
      placeholder: 'Product Group',
      store: { codeType: 'valid_codes_product_group_codes', rootVisible: false },
    }),
  },
}) {
  static bindings = bindings<GroupForm>({
    selKey: { displayValue: nameOfChosen },
  });
}

class ManufacturerItem extends define(ListItem, {
  type: 'leads_item_manufacturer',
  eConfig: { form: element(ManufacturerForm) },
}) {}

class GroupItem extends define(ListItem, {
  type: 'leads_item_product_group',
  eConfig: { form: element(GroupForm) },
}) {}

class Upload extends define(Display, { type: 'leads_display_upload' }) {
  override template(typed: string) {
    return html`<div class="small soft">Data From Upload</div>
      ${typed}`;
  }
}

/** What somebody wrote, and what staff make of it. */
const InterestForm = define(lead.Form, {
  type: 'leads_management_form_interest_list',
  eConfig: { upload: element(Upload), list: element(ComponentList) },
});

/**
 * Only the kind of row and the button are given here; the ComponentList itself and the upload
 * display come from InterestForm.
 */
export class Manufacturers extends define(InterestForm, {
  type: 'leads_management_form_manufacturers',
  eConfig: { list: { item: element(ManufacturerItem), btnAdd: { text: 'Add Manufacturer', docked: 'top' } } },
}) {
  static bindings = bindings<Manufacturers>({
    upload: { data: (me) => me.getValue().MFR_INTEREST },
    list: { store: (me) => me.getValue().MANUFACTURERS },
  });
}

export class ProductGroups extends define(InterestForm, {
  type: 'leads_management_form_product_groups',
  eConfig: { list: { item: element(GroupItem), btnAdd: { text: 'Add Product Group', docked: 'top' } } },
}) {
  /**
   * MFR_INTEREST and PRODUCT_INTEREST are plain text for display, while the lists work on separate
   * fields of the same lead. Changing a list leaves that text alone.
   */
  static bindings = bindings<ProductGroups>({
    upload: { data: (me) => me.getValue().PRODUCT_INTEREST },
    list: { store: (me) => me.getValue().PRODUCT_GROUPS },
  });
}
