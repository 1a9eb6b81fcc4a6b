/*
 * Provides the list of savings, the codes they are filed under and the filters that narrow the
 * list. The filter record describes its own inputs, and the code filter takes its options from the
 * Codes store. What is chosen there goes to the server as parameters of the items operation.
 */
import { costSavingsCodes } from '../../data/operations';
import { each, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { Select, Text, YesNoToggle } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { element } from '../../foundation/component';
import { dashed, toProperCase } from '../../foundation/text';
import { items } from '../operations';
import { Item } from './item';

/** A kind of saving. */
export class Code extends record('cost savings code', {
  VAS_CODE: text(),
  DESCRIPTION: text({ convert: toProperCase }),
  EXT_DESCRIPTION: text(),
}) {
  /**
   * Shown in the code filter, whose value is still the bare VAS_CODE.
   */
  get DISPLAY() {
    return dashed(this.VAS_CODE, this.DESCRIPTION);
  }
}

/**
 * Must stand above ItemFilter: that class reads Codes while the module loads, and a const can't be
 * read before its own line has run.
 */
export const Codes = store({ model: Code, source: serverSource(costSavingsCodes), autoLoad: true });

/** By what a list of savings can be narrowed. */
class ItemFilter extends record('cost savings filter', {
  CUST_APPROVED: text({
    isFilter: true,
    inputConfig: element(Select, {
      placeholder: 'Approval Status',
      options: [
        { text: 'All', value: '' },
        { text: 'Pending', value: 'P' },
        { text: 'Approved', value: 'A' },
        { text: 'Incomplete', value: 'I' },
        { text: 'Rejected', value: 'D' },
      ],
    }),
  }),
  VAS_CODE: text({
    isFilter: true,
    inputConfig: element(Select, {
      placeholder: 'Cost Savings Code',
      store: Codes,
      displayField: 'DISPLAY',
      valueField: 'VAS_CODE',
      clearable: true,
    }),
  }),
  VAS_CTL_NO: text({ isFilter: true, inputConfig: element(Text, { placeholder: 'Cost Savings Number' }) }),
  ...each(
    (name) =>
      text({
        isFilter: true,
        inputConfig: element(YesNoToggle, {
          title: name === 'COST_SAVINGS_BLITZ' ? 'Cost Savings Blitz' : 'Supplier Assistance',
          clearable: true,
        }),
      }),
    ['SUPPLIER_ASSISTANCE', 'COST_SAVINGS_BLITZ'],
  ),
  SUPPLIER_ASST_MFR_CTL_NO: text({
    isFilter: true,
    inputConfig: element(fastFind.ManufacturerSearch, { placeholder: 'Manufacturer #' }),
  }),
}) {}

/**
 * Filtering is left to the server because a page holds just part of the savings. The operation
 * also requires TQ_LOC, which no filter offers, so whoever loads the list has to give it.
 */
export const Items = store({
  model: Item,
  source: serverSource(items),
  filterModel: ItemFilter,
  remoteFilter: true,
  filtersAsParams: true,
  paging: true,
});
