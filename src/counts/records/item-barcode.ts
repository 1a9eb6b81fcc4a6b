import { LocalTableSource } from '../../data/local/local-table-source';
import { type DataRecord, record, text } from '../../data/record';

const keyFields = ['groupId', 'ITEM_NO', 'BARCODE_VALUE'] as const;

/** A further code on the goods that stands for an item of the group. */
export class ItemBarcode extends record('count item barcode', {
  id: text({
    fieldOption: 'PRIMARY KEY',
    depends: keyFields,
    convert: (_id, barcode: DataRecord) => keyFields.map((name) => String(barcode.get(name))).join('-'),
  }),
  groupId: text(),
  ITEM_NO: text(),
  BARCODE_VALUE: text(),
}) {}

export const barcodesOnDevice = new LocalTableSource(ItemBarcode, 'COUNT_ITEM_BARCODES');
