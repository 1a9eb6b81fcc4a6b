/*
 * Turns short descriptions of code lists into the stores that load them. A description names its
 * source in one of three ways, and makeStore has sourceOf translate that into an operation, a
 * record class and any parameters. Lists marked as trees skip this step and go to a store of their
 * own kind. The table at the end describes the lists that features share; it holds descriptions
 * only, and no store is made until makeStore is called with one.
 */
import * as server from '../operations';
import type { RecordClass } from '../record';
import type { Operation } from '../request/operation';
import type { Sorter } from '../store';
import {
  BaseValidCode,
  CarrierCode,
  CostSavingsCode,
  CountryCode,
  ListsSAMCode,
  ManufacturerCode,
  OrderSourceCode,
  ProductGroupCode,
  ShipChargesCode,
  ShipMethodCode,
} from './code-records';
import { ValidCodesStore, type CodeStore, type ValidCodesSettings } from './valid-codes-store';
import { ValidCodesTreeStore } from './valid-codes-tree-store';

interface Common {
  /**
   * Also gives the table its name unless there is a tableName: "valid_codes_industry_codes"
   * becomes "VALID_CODES_INDUSTRY_CODES". Renaming a store therefore renames its table too.
   */
  readonly storeId: string;
  /** The store's id in capitals unless given. */
  readonly tableName?: string;
  /**
   * Properties may be getters of the record as well as its fields, as TQ_FIRST_SORT is for
   * countries.
   */
  readonly sorters?: readonly Sorter[];
}

/**
 * The model goes with the operation, since its static code and description have to name fields of
 * that operation's rows.
 */
interface OwnOperation {
  readonly operation: Operation;
  readonly model: RecordClass<any>;
}

/** A list from the server's code types, from its service of lists, or from an operation of its own. */
export type CodeList =
  | (Common & { readonly codeType: string })
  | (Common & { readonly serviceName: string; readonly model?: RecordClass<any> })
  | (Common & OwnOperation)
  | (Common & OwnOperation & { readonly isTree: true });

/**
 * The keys present in the description decide. An operation of its own is taken as it is; a code
 * type goes as a parameter to the one operation that serves all code types, so industryCodes asks
 * validCodes for INDUSTRY; what remains must have a serviceName.
 */
function sourceOf(list: CodeList): Pick<ValidCodesSettings<any>, 'model' | 'operation' | 'secondaryParams'> {
  if ('operation' in list) return { model: list.model, operation: list.operation };
  if ('codeType' in list)
    return {
      model: BaseValidCode,
      operation: server.validCodes,
      secondaryParams: { codeType: list.codeType },
    };
  // The service's name becomes part of the operation's: "Countries" gives "Lists.Countries", whose
  // rows are under "list" in the reply. Lists without a model of their own, such as the states,
  // get ListsSAMCode.
  const { serviceName, model = ListsSAMCode } = list;
  return { model, operation: { name: `Lists.${serviceName}`, rows: 'list' } };
}

/**
 * Makes a new store at each call and keeps none, so whoever calls this has to hold on to the store
 * to share it.
 */
export function makeStore(list: CodeList): CodeStore {
  const { storeId, tableName = storeId.toUpperCase(), sorters } = list;
  // Has to be asked before sourceOf is used, as a tree has an operation too and would otherwise
  // become a flat list. The tree's store gets the description itself, without the table name
  // worked out above.
  if ('isTree' in list) return new ValidCodesTreeStore(list);
  return new ValidCodesStore({ storeId, tableName, sorters, ...sourceOf(list) });
}

/** The nodes come without the one above them all, which alone would pass for the list of a whole day. */
const productGroups: Operation = {
  ...server.productGroups,
  // Stands after the spread so that it takes the place of any complete the operation has. An array
  // [a, b] becomes a single row with id "0" and the children a and b; an empty array still gives
  // that row, while anything else gives undefined.
  complete: (children: unknown) =>
    Array.isArray(children) ? { rows: [{ id: '0', text: 'All Product Groups', children }] } : undefined,
};

/** The code lists that several features use. Some table names differ from their lists: devices hold them so. */
export const commonCodeLists = {
  carrierCodes: {
    storeId: 'valid_codes_carrier_codes',
    operation: server.carrierCodes,
    model: CarrierCode,
  },
  oMOrderSourceTypes: {
    storeId: 'valid_codes_om_order_source_types',
    operation: server.orderSourceTypes,
    model: OrderSourceCode,
  },
  orderSourceCodes: {
    storeId: 'valid_codes_order_source_codes',
    operation: server.orderSourceCodes,
    model: OrderSourceCode,
  },
  shipChargesCodes: {
    storeId: 'valid_codes_ship_charges_codes',
    tableName: 'VALID_CODES_SHIP_CHARGES_CODE',
    operation: server.shipChargesCodes,
    model: ShipChargesCode,
  },
  shipMethodCodes: {
    storeId: 'valid_codes_ship_method_codes',
    tableName: 'VALID_CODES_SHIP_METHOD_CODE',
    operation: server.shipMethodCodes,
    model: ShipMethodCode,
  },
  countryCodes: {
    storeId: 'valid_codes_country_codes',
    serviceName: 'Countries',
    model: CountryCode,
    sorters: [{ property: 'TQ_FIRST_SORT' }],
  },
  uSStateCodes: { storeId: 'valid_codes_us_state_codes', serviceName: 'UsStates' },
  uSStateWithBranchesCodes: {
    storeId: 'valid_codes_us_state_with_branches_codes',
    serviceName: 'UsStatesWithBranches',
  },
  mXStateCodes: { storeId: 'valid_codes_mx_state_codes', serviceName: 'MxStates' },
  cAStateCodes: { storeId: 'valid_codes_ca_prov_codes', serviceName: 'CnProvinces' },
  cAStateWithBranchesCodes: {
    storeId: 'valid_codes_ca_prov_with_branches_codes',
    serviceName: 'CnProvincesWithBranches',
  },
  aUStateCodes: { storeId: 'valid_codes_au_state_codes', serviceName: 'AuStates' },
  confidenceLevelCodes: { storeId: 'valid_codes_confidence_level_codes', codeType: 'CONLEVEL' },
  projectStatusCodes: { storeId: 'valid_codes_project_status_codes', codeType: 'PROJSTAT' },
  projectTypeCodes: { storeId: 'valid_codes_project_type_codes', codeType: 'PROJTYPE' },
  industryCodes: { storeId: 'valid_codes_industry_codes', codeType: 'INDUSTRY' },
  productGroupCodes: {
    storeId: 'valid_codes_product_group_codes',
    isTree: true,
    operation: productGroups,
    model: ProductGroupCode,
    sorters: [{ property: 'id' }],
  },
  projectExpenseCodes: {
    storeId: 'valid_codes_project_expense_codes',
    tableName: 'VALID_CODES_PROJECT_EXPENSE_ODES',
    codeType: 'PROJEXP',
  },
  projectRecurrenceCodes: { storeId: 'valid_codes_project_recurrence_codes', codeType: 'PROJREC' },
  costSavingsCodes: {
    storeId: 'valid_codes_cost_savings_codes',
    operation: server.costSavingsCodes,
    model: CostSavingsCode,
  },
  leadStatusCodes: { storeId: 'valid_codes_lead_status_codes', codeType: 'LEADSTAT' },
  leadSourceCodes: { storeId: 'valid_codes_lead_source_codes', codeType: 'LEADSRC' },
  leadReasonCodes: { storeId: 'valid_codes_lead_reason_codes', codeType: 'LEADCLRC' },
  contactTypeCodes: { storeId: 'valid_codes_contact_type_codes', codeType: 'CUCONTYP' },
  manufacturerCodes: {
    storeId: 'valid_codes_manufacturer_codes',
    operation: server.manufacturerCodes,
    model: ManufacturerCode,
  },
  transactiontypeCodes: { storeId: 'valid_codes_transaction_type_codes', codeType: 'ITEMLDGR' },
  adjustmentReasonCodes: { storeId: 'valid_codes_adjustment_reason_codes', codeType: 'INADJCDS' },
  locTypeCodes: { storeId: 'valid_codes_fulfillment_center_codes', codeType: 'LOCTYPES' },
} satisfies Record<string, CodeList>;
