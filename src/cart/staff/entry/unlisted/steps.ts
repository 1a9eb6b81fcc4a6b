/*
 * Builds the pages on which staff describe an item by hand: two forms to fill in and a review that
 * lists what was entered. All three hold the same UnlistedItem in their `item` setting, and each
 * form has it as its value, so whatever is typed is on the record at once and the review reads it
 * from there. The review changes nothing itself: its edit links hand the position of a step to a
 * callback from outside.
 */
import type { Labelled } from '../../../../components/displays/labelled';
import {
  inputsOf,
  NumberField,
  PaddedCode,
  PlainText,
  ProductGroupByMfr,
} from '../../../../components/fields';
import { fastFind } from '../../../../components/lookups';
import { WizardStep } from '../../../../components/navigation';
import { LabelledSection } from '../../../../components/panels/labelled-section';
import { bindings, define, element } from '../../../../foundation/component';
import { UnlistedItem } from './unlisted-item';

/**
 * Ties each field to a property of the record by name, so the second argument of every `item(...)`
 * call below must be a property of UnlistedItem.
 */
const item = inputsOf(UnlistedItem);

/**
 * The product group depends on the manufacturer, so this form keeps the two in step. The
 * `isMakerTyped` setting bridges the time between typing a maker and the record having its number.
 */
class InformationForm extends define(item.Form, {
  type: 'om_form_z_code_item_info',
  settings: { isMakerTyped: false },
  eConfig: {
    txtDescription: item(PlainText, 'manufacturerPartNo', {
      label: 'Item Description',
      placeholder: 'Enter Description',
      required: true,
    }),
    ffManufacturer: item(fastFind.ManufacturerSearch, 'mfrCtlNo', {
      label: 'Manufacturer',
      placeholder: 'Select Manufacturer',
      required: true,
    }),
    selProductGroup: item(ProductGroupByMfr, 'prodGroupNo', {
      label: 'Product Group',
      placeholder: 'Select Product Group',
      required: true,
    }),
    txtSerialNo: item(PaddedCode, 'serialNo', {
      label: 'Serial No',
      placeholder: 'Serial No',
      maxLength: 3,
      required: true,
    }),
    numCost: item(NumberField, 'unitCost', {
      label: 'Supplier Quoted Cost',
      placeholder: 'Supplier Quoted Cost',
    }),
    numQty: item(NumberField, 'qty', { label: 'Quantity', placeholder: 'Enter Quantity', required: true }),
  },
}) {
  static bindings = bindings<InformationForm>({
    selProductGroup: {
      // This is the number on the record, not the text in the box: while somebody has typed only
      // "halv", it is still empty.
      mfrCtlNo: (me) => me.getValue().mfrCtlNo,
      // Whoever types a maker that they know is faster than the server, and goes on to the group.
      disabled: (me) => !me.getValue().mfrCtlNo && !me.getIsMakerTyped(),
    },
  });

  protected override ready() {
    super.ready();
    const maker = this.getFfManufacturer()!;
    // An emptied box sets this back to false, and the group is then disabled again unless the
    // record still has a maker number.
    this.listen(maker.control, 'input', () => this.setIsMakerTyped(!!maker.control.value));
    // Another maker has other groups.
    maker.on('value_changed', () => this.getValue().set({ prodGroupNo: '' }));
  }
}

/**
 * Neither field is required, so a step with both left empty is complete.
 */
class CustomerForm extends define(item.Form, {
  type: 'om_form_z_code_customer_info',
  eConfig: {
    txtStockNo: item(PlainText, 'customerStockNo', {
      label: 'Customer Stock Number',
      placeholder: 'Enter Customer Stock Number',
    }),
    txtLineNo: item(PlainText, 'custPoLineNo', {
      label: 'Customer Line Number',
      placeholder: 'Enter Customer Line Number',
    }),
  },
}) {}

/**
 * The item starts as null and has to be set from outside before a form can use it.
 */
class ItemStep extends define(WizardStep, {
  type: 'om_page_z_code',
  settings: { item: null as UnlistedItem | null },
  eConfig: { btnContinue: { text: 'Next' } },
}) {}

export class InformationStep extends define(ItemStep, {
  type: 'om_page_z_code_item_info',
  settings: { title: 'Item Information' },
  eConfig: { form: element(InformationForm) },
}) {
  static bindings = bindings<InformationStep>({ form: { value: (me) => me.getItem()! } });
}

export class CustomerStep extends define(ItemStep, {
  type: 'om_page_z_code_customer_info',
  settings: { title: 'Customer Information' },
  eConfig: { form: element(CustomerForm) },
}) {
  static bindings = bindings<CustomerStep>({ form: { value: (me) => me.getItem()! } });
}

/**
 * Only a cost of null reads "N/A"; a quoted cost of 0 is shown as 0.
 */
const information = (of: UnlistedItem): readonly Labelled[] => [
  ['Item Description', of.manufacturerPartNo],
  ['Manufacturer Control Number', of.mfrCtlNo],
  ['Product Group', of.prodGroupNo],
  ['Serial', of.serialNo],
  ['TQNO', of.tqno],
  ['Supplier Quoted Cost', of.unitCost ?? 'N/A'],
  ['Quantity', of.qty],
];

/**
 * An untyped text is an empty string and not null, hence `||` here where the cost above has `??`.
 */
const ofCustomer = (of: UnlistedItem): readonly Labelled[] => [
  ['Customer Stock Number', of.customerStockNo || 'N/A'],
  ['Customer Line Number', of.custPoLineNo || 'N/A'],
];

export class UnlistedItemReview extends define(ItemStep, {
  type: 'om_page_z_code_review',
  settings: { title: 'Review', edit: null as ((step: number) => unknown) | null },
  eConfig: {
    btnContinue: { text: 'Save' },
    disItemInfo: element(LabelledSection, { title: 'Item Information', display: { rows: information } }),
    disCustomerInfo: element(LabelledSection, {
      title: 'Customer Information',
      display: { rows: ofCustomer },
    }),
  },
}) {
  static css = 'paper';
  /**
   * The 0 and 1 are positions in the wizard's `pages`, so they must follow the order in which it
   * lists its steps. The callback is read at the tap, and without one the tap does nothing.
   */
  static bindings = bindings<UnlistedItemReview>({
    disItemInfo: { data: (me) => me.getItem(), edit: (me) => () => me.getEdit()?.(0) },
    disCustomerInfo: { data: (me) => me.getItem(), edit: (me) => () => me.getEdit()?.(1) },
  });
}
