/*
 * Two selects whose entries the server narrows by a setting, the branch or the manufacturer. A
 * binding turns that setting into the params, which Select hands to its store whenever they
 * change.
 */
import { BranchAccountReps } from '../../data/common/fast-find';
import * as server from '../../data/operations';
import { record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { bindings, define } from '../../foundation/component';
import { Select } from './select';
import { dashed } from '../../foundation/text';

/** Who looks after the accounts of a branch. */
export class BranchAccountRep extends define(Select, {
  type: 'tq_select_branch_account_rep',
  settings: { store: BranchAccountReps, displayField: 'NAME', valueField: 'USERID', tqLoc: '' },
}) {
  static bindings = bindings<BranchAccountRep>({ params: (me) => ({ TQ_LOC: me.getTqLoc() || null }) });
}

class ProductGroup extends record('product group', { theValue: text(), theDisplayText: text() }) {
  /**
   * Joins both parts for the list, as "110 - Ball Bearings", so typed letters can find an entry by
   * its number or its words.
   */
  get display() {
    return dashed(this.theValue, this.theDisplayText);
  }
}

const ProductGroups = store({
  model: ProductGroup,
  source: serverSource(server.productGroupsByMfr),
  requiredParams: 'mfrCtlNo',
  autoLoad: true,
});

/** What a manufacturer makes; empty until the manufacturer is known. */
export class ProductGroupByMfr extends define(Select, {
  type: 'tq_select_product_group_by_mfr',
  settings: {
    name: 'tqSelectProductGroupByMfr',
    store: ProductGroups,
    displayField: 'display',
    valueField: 'theValue',
    mfrCtlNo: '',
  },
}) {
  /**
   * An empty setting becomes null, which counts as missing for the required parameter and keeps
   * the store from asking.
   */
  static bindings = bindings<ProductGroupByMfr>({
    params: (me) => ({ mfrCtlNo: me.getMfrCtlNo() || null }),
  });
}
