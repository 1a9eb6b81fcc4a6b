import { date, each, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { user } from '../../data/session/current';
import { store } from '../../data/store';
import { approvedVendors, increaseLetters, supplierService } from '../operations';

/** Announces that a manufacturer's prices rise. */
export class VendorIncreaseLetter extends record('vendor_increase_letter', {
  /** By which its PDF is found. */
  CREATION_TMSTMP: text(),
  EFFECTIVE_DATE: date('Y-m-d'),
  ...each(text(), ['INCREASE_PCT_DESC', 'SHORT_DESCRIPTION', 'MFR_CTL_NO']),
}) {
  /** As letters are sorted: 12% is more than 9.8%. */
  get INCREASE_PCT() {
    return Number(/\d+(\.\d+)?/.exec(this.INCREASE_PCT_DESC)?.[0] ?? 0);
  }
}

/** Who buys a manufacturer's goods for a distribution center. */
export class ApprovedVendor extends record('approved_vendor', {
  ...each(text(), ['TQ_LOC', 'DESC_LONG', 'BUYER_USERID', 'NAME', 'EMP_EMAIL', 'MFR_CTL_NO', 'MFR_NAME']),
}) {}

export const VendorIncreaseLetters = store({
  model: VendorIncreaseLetter,
  source: serverSource(increaseLetters),
});
export const ApprovedVendors = store({ model: ApprovedVendor, source: serverSource(approvedVendors) });

/** How much of a manufacturer's goods lies at a level of the organisation, and how it moves. */
export class InventoryReport extends record('inventory_report', {
  ...each(number(), ['INVENTORY_QTY', 'INVENTORY_VALUE', 'ITEM_COUNT', 'TURNS']),
  ...each(number(), ['RU_NM_INV_VALUE', 'RU_EX_INV_VALUE']),
}) {}

/** The server's word for the level of the current location; none for a team. */
function levelHere() {
  const here = user.currentRollup;
  if (here?.isBranch) return 'BR';
  if (here?.isDiv) return 'DV';
  if (here?.isGroup) return 'GR';
  if (here?.isCorp) return 'CO';
  return here?.isExec ? 'CV' : undefined;
}

/** Compared with the end of last year; null when it doesn't come. */
export async function loadInventoryReport(
  invManufacturerFilter: string,
): Promise<readonly InventoryReport[] | null> {
  const invOneStepFilter = levelHere();
  const period = await supplierService.getCurrentBusPeriod();
  if (!period.success) return null;
  const [month, year] = String(period.data.invCurrentBusPeriod).split('/');
  const { success, data } = await supplierService.getManufacturerInventoryReport({
    invManufacturerFilter,
    invOneStepFilter,
    invBusPeriodFilter: `${year}${month}`,
    invComparePeriodFilter: `${new Date().getFullYear() - 1}12`,
  });
  return success ? (data.rows ?? []).map((row: object) => InventoryReport.read(row)) : null;
}
