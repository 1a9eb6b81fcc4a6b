import { UNCATALOGUED } from '../../../../data/constants';
import { boolean, check, each, format, number, record, text } from '../../../../data/record';
import { orderedFor } from '../../../../products/records/products';

const digits = (count: number, message: string, start = '') =>
  text({ default: start, validators: [format(new RegExp(`^\\d{${count}}$`), message)] });

/** An item that isn't in the catalogue, as staff describe it. It is ordered like a product. */
export class UnlistedItem extends record('z-coded item', {
  itemNo: text({ default: UNCATALOGUED }),
  isZCode: boolean({ default: true }),
  /** What it is. */
  manufacturerPartNo: text(),
  mfrCtlNo: digits(
    5,
    'The Manufacturer Control Number is in the wrong format. It must consist of five digits.',
  ),
  prodGroupNo: digits(2, 'The Product Group is in the wron format. It must consist of two digits.'),
  serialNo: digits(3, 'The Serial Number is in the wrong format. It must consist of three digits.', '000'),
  qty: number({
    allowNull: true,
    default: 1,
    validators: [check((quantity) => quantity >= 1, 'Quantity must be a non-zero value.')],
  }),
  /** What the supplier asks for one. */
  unitCost: number({ allowNull: true }),
  ...each(text(), ['customerStockNo', 'custPoLineNo']),
}) {
  /** The customer for whom it is described: the order may be for another one by the time that it is added. */
  readonly orderedFor = orderedFor();

  get groupSerial() {
    return `Z${this.prodGroupNo}${this.serialNo}`;
  }

  get tqno() {
    return this.mfrCtlNo + this.groupSerial;
  }
}
