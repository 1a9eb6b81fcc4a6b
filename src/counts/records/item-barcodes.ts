import { DualStore } from '../../data/local/dual-store';
import { barcodesOnDevice, ItemBarcode } from './item-barcode';

/** The further codes of one group, which come with its items. */
export class ItemBarcodes extends DualStore<ItemBarcode> {
  constructor(private readonly groupId: string) {
    super({ model: ItemBarcode, source: barcodesOnDevice, params: { groupId }, loadDefer: 0 });
  }

  protected override setAll(barcodes: readonly ItemBarcode[]) {
    for (const each of barcodes) each.set({ groupId: this.groupId });
    super.setAll(barcodes);
  }
}
