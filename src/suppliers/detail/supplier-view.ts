/*
 * Puts the snapshot of a supplier beside one of its pages, with the view's own supplier handed
 * down to it.
 */
import { MasterNavContainer } from '../../components/navigation';
import { bindings, type Component, define, element } from '../../foundation/component';
import type { Supplier } from '../records/supplier';
import { SupplierSnapshot } from './supplier-snapshot';

/** A supplier beside one of its pages. */
export class SupplierView extends define(MasterNavContainer, {
  type: 'vendors_supplier_view',
  settings: { supplier: null as Supplier | null },
  eConfig: { titlebar: null, master: element(SupplierSnapshot) },
}) {
  static bindings = bindings<SupplierView>({ master: { supplier: (me) => me.getSupplier() } });

  /** Pages of another supplier stand beside that one. */
  override takes(page: Component) {
    // Suppliers are compared by identity, not by number, so two separate records of one supplier
    // count as different. A page that names nothing beside it gives undefined here and is refused.
    return super.takes(page) && page.getBeside()?.given.supplier === this.getSupplier();
  }
}

export const besideSupplier = (supplier: Supplier) => element(SupplierView, { supplier });
