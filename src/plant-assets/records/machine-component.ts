import { number, presence, record, text } from '../../data/record';
import { otherKey, PlantRecord, sent, siteOfOwner } from './fields';
import { dashed } from '../../foundation/text';

/** A part of a machine, in as many pieces. */
export class MachineComponent extends record(
  'plant machine component',
  {
    COMPONENT_SEQ_NO: text({ fieldOption: 'PRIMARY KEY', forActions: 'UD' }),
    MACHINE_ID: {
      ...otherKey(),
      validators: [presence('A BOM Component must be associated with a Machine')],
    },
    COMPONENT_CUST_ID: text({ ...sent, validators: [presence('COM Component Cust ID is required')] }),
    COMPONENT_DESCR: text({ ...sent, validators: [presence('BOM Component Description is required')] }),
    COMPONENT_ITEM_NO: text(sent),
    CUST_STOCK_NBR: text(sent),
    COMPONENT_QTY: {
      ...number({ ...sent, allowNull: true, validators: [presence('BOM Component Quantity is required')] }),
      serialize: (quantity: number | null) => (quantity ? String(quantity) : ''),
    },
    /** The asset that it is, if the site keeps it as one. */
    ASSET_NO: otherKey(),
    ...siteOfOwner,
  },
  { base: PlantRecord, idProperty: 'COMPONENT_SEQ_NO' },
) {
  /** That of the linked asset, which lists show, or one that the server knows. */
  get LINKED_ITEM_NO() {
    return this.within?.find('assets', this.ASSET_NO)?.ITEM_NO || this.COMPONENT_ITEM_NO;
  }
  get FULL_DISPLAY() {
    return dashed(this.IS_LOCAL ? '' : this.COMPONENT_SEQ_NO, this.COMPONENT_DESCR);
  }
}
