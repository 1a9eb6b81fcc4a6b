/*
 * Builds the forms for a site and for what it keeps: departments, production lines, storerooms,
 * machines, their components and the attributes of assets. Each form names the fields of one kind
 * of record, and its inputs read and write the record that the form has as its value. Look-ups of
 * a place write through choosePlace, so a wider choice can empty a narrower one that no longer
 * fits. Inputs for kinds of place that the site doesn't keep are left out by the bindings.
 */
import { inputsOf, NumberField, Select, Text, TextArea } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { bindings, define, field } from '../../foundation/component';
import { inventoryTypes } from '../code-lists';
import { PlaceFastFind } from '../place-fast-find';
import { AssetAttribute } from '../records/asset-attribute';
import { Department } from '../records/department';
import { Machine } from '../records/machine';
import { MachineComponent } from '../records/machine-component';
import { ProductionLine } from '../records/production-line';
import { Site } from '../records/site';
import { Storeroom } from '../records/storeroom';
import { among, inWords, keepsAround, ofRecord, placeIn } from './of-record';

/**
 * One helper for each kind of record: it ties inputs to fields of that kind and brings the Form
 * that the classes below extend. Mixing two of them in one form would tie an input to a field of
 * another kind of record.
 */
const site = inputsOf(Site);
const department = inputsOf(Department);
const line = inputsOf(ProductionLine);
const storeroom = inputsOf(Storeroom);
const machine = inputsOf(Machine);
const component = inputsOf(MachineComponent);
const attribute = inputsOf(AssetAttribute);

/**
 * The placeholders are fixed here, since the site's own words are for the kinds of place inside
 * it.
 */
export class SiteInfo extends define(site.Form, {
  type: 'qel_form_site_info',
  eConfig: {
    txtSiteName: site(Text, 'SITE_NAME', { placeholder: 'Site Name' }),
    txtCustSiteId: site(Text, 'CUSTOMER_SITE_ID', { placeholder: 'Site ID' }),
    txtaSiteDescr: site(TextArea, 'SITE_DESCRIPTION', { placeholder: 'Site Description' }),
  },
}) {}

/**
 * The placeholders follow the site's word for a department: where that is "Cell", the fields ask
 * for "Cell ID" and "Cell Description". Until the form has a record with a site there is no
 * placeholder.
 */
export class DepartmentInfo extends define(department.Form, {
  type: 'qel_form_department_info',
  eConfig: {
    txtCustDepartmentId: department(Text, 'CUST_DEPARTMENT_ID', {
      placeholder: inWords('departments', 'ID'),
    }),
    txtDepartmentDescr: department(Text, 'DEPARTMENT_DESCR', {
      placeholder: inWords('departments', 'Description'),
    }),
  },
}) {}

/**
 * A line stands in a department, so its look-up is made by placeIn: a cleared choice arrives as
 * null and is stored as an empty string.
 */
export class ProductionLineInfo extends define(line.Form, {
  type: 'qel_form_production_line_info',
  eConfig: {
    txtCustProdLineId: line(Text, 'CUST_PROD_LINE_ID', { placeholder: inWords('productionLines', 'ID') }),
    txtProdLineDescr: line(Text, 'PROD_LINE_DESCR', {
      placeholder: inWords('productionLines', 'Description'),
    }),
    ffDepartment: line(PlaceFastFind, 'DEPARTMENT_ID', placeIn('departments', 'DEPARTMENT_ID')),
  },
}) {
  /**
   * Without a record keepsAround is false, so the look-up appears only once the form has one.
   */
  static bindings = bindings<ProductionLineInfo>({
    ffDepartment: { when: (me) => keepsAround(me, 'departments') },
  });
}

/**
 * Two different numbers meet here: CUST_STORE_ID is typed freely, while STOREROOM_NO is picked
 * from the codes of a named store.
 */
export class StoreroomInfo extends define(storeroom.Form, {
  type: 'qel_form_storeroom_info',
  eConfig: {
    txtCustStoreId: storeroom(Text, 'CUST_STORE_ID', { placeholder: 'Store ID' }),
    txtStoreName: storeroom(Text, 'STORE_NAME', { placeholder: 'Store Name' }),
    txtBinLocation: storeroom(Text, 'CUST_BIN_LOCATION', { placeholder: 'Bin Location' }),
    selInventoryType: storeroom(Select, 'INVENTORY_TYPE', {
      options: inventoryTypes,
      placeholder: 'Select Type',
      clearable: true,
    }),
    ffDepartment: storeroom(PlaceFastFind, 'DEPARTMENT_ID', placeIn('departments', 'DEPARTMENT_ID')),
    ffCustomerStoreroom: storeroom(fastFind.ValidCodes, 'STOREROOM_NO', {
      store: 'qelCustomerStorerooms',
      placeholder: 'Select Customer Storeroom',
    }),
  },
}) {
  static bindings = bindings<StoreroomInfo>({
    ffDepartment: { when: (me) => keepsAround(me, 'departments') },
  });
}

/**
 * Where the machine stands is left to MachineLocationInfo, so this form can be shown without any
 * look-up of places.
 */
export class MachineInfo extends define(machine.Form, {
  type: 'qel_form_machine_info',
  eConfig: {
    txtCustMachineId: machine(Text, 'CUST_MACHINE_ID', { placeholder: inWords('machines', 'ID') }),
    txtMachineDescr: machine(Text, 'MACHINE_DESCR', { placeholder: inWords('machines', 'Description') }),
    txtSerialNo: machine(Text, 'SERIAL_NO', { placeholder: 'Serial Number' }),
    txtModelNo: machine(Text, 'MODEL_NO', { placeholder: 'Model Number' }),
  },
}) {}

/**
 * The chosen department narrows the lines on offer: with department '1' the look-up gets {
 * DEPARTMENT_ID: '1' }. Whoever then chooses department '2' loses a line that belongs to '1',
 * because choosePlace compares the two. Clearing the department leaves the line as it is.
 */
export class MachineLocationInfo extends define(machine.Form, {
  type: 'qel_form_machine_location_info',
  eConfig: {
    ffDepartment: machine(PlaceFastFind, 'DEPARTMENT_ID', placeIn('departments', 'DEPARTMENT_ID')),
    ffProdLine: machine(PlaceFastFind, 'PROD_LINE_ID', {
      ...placeIn('productionLines', 'PROD_LINE_ID'),
      within: ofRecord(({ DEPARTMENT_ID }: Machine) => ({ DEPARTMENT_ID })),
    }),
    txtBayLocation: machine(Text, 'BAY_LOCATION', { placeholder: 'Bay Location' }),
  },
}) {
  /**
   * Department and line are asked for separately, so a site that keeps lines but no departments
   * still gets the second look-up. The bay has no condition and is there in each site.
   */
  static bindings = bindings<MachineLocationInfo>({
    ffDepartment: { when: (me) => keepsAround(me, 'departments') },
    ffProdLine: { when: (me) => keepsAround(me, 'productionLines') },
  });
}

/**
 * The asset is looked up with among and not placeIn: it is what the component refers to, not a
 * place where it stands, so choosing it doesn't run choosePlace and empties no other field.
 */
export class MachineComponentInfo extends define(component.Form, {
  type: 'qel_form_machine_component_info',
  eConfig: {
    txtComponentDescr: component(Text, 'COMPONENT_DESCR', { placeholder: 'BOM Component Description' }),
    txtComponentCustId: component(Text, 'COMPONENT_CUST_ID', { placeholder: 'Component Cust ID' }),
    numComponentQty: component(NumberField, 'COMPONENT_QTY', { placeholder: 'Quantity' }),
    txtCustPartNo: component(Text, 'CUST_STOCK_NBR', { placeholder: 'Customer Part Number' }),
    ffAsset: component(PlaceFastFind, 'ASSET_NO', among('assets')),
  },
}) {}

export class AssetAttributeInfo extends define(attribute.Form, {
  type: 'qel_form_asset_attribute_info',
  eConfig: {
    ffAttributeId: attribute(fastFind.ValidCodes, 'ATTRIBUTE_ID', {
      store: 'qelAssetAttributeCodes',
      placeholder: 'Select Attribute',
    }),
    txtaAttributeValue: attribute(TextArea, 'ATTRIBUTE_VALUE', { placeholder: 'Enter Value' }),
  },
}) {
  /**
   * The look-up holds the id of the attribute, but the text it shows is the ATTRIBUTE_NAME that
   * the record carries itself. So a saved attribute can be read without finding its code in the
   * store first.
   */
  static bindings = bindings<AssetAttributeInfo>({
    ffAttributeId: { displayValue: field((me: AssetAttributeInfo) => me.getValue(), 'ATTRIBUTE_NAME') },
  });
}
