/*
 * Provides the records and stores behind searches for account representatives, employees,
 * suppliers and manufacturers. Each store turns the rows of one server operation into its record.
 * They differ in when and with what they ask: the representatives load by themselves once their
 * branch is known, and the suppliers carry a fixed parameter.
 */
import { dashed, toProperCase } from '../../foundation/text';
import * as server from '../operations';
import { each, flag, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

export class BranchAccountRep extends record('branch account rep', {
  ...each(text(), ['NAME', 'USERID']),
}) {}

/**
 * Names and e-mail address are converted as they are set, so the server's capitals don't show.
 */
export class Employee extends record('employee', {
  ...each(text(), ['EMPLOYEE_ID', 'EMP_TQ_LOC', 'TQ_ACCOUNT']),
  ...each(text({ convert: toProperCase }), ['EMP_DISPLAY_NAME', 'EMP_GIVEN_NAME', 'EMP_SIR_NAME']),
  EMP_EMAIL: text({ convert: (email) => email.toLowerCase() }),
}) {}

/**
 * These field names are in mixed case, unlike those of the other records here, and have to be
 * written exactly so.
 */
export class SupplierSearch extends record('supplier', {
  SupplierActive: flag(),
  ...each(text(), ['SupplierAddr', 'SupplierName', 'SupplierNo', 'SupplierPhone', 'SupplierSecPhone']),
}) {
  get FullDisplay() {
    return dashed(this.SupplierNo, this.SupplierName);
  }
}

export class ManufacturerSearch extends record('manufacturer', {
  ...each(text(), ['MFR_CTL_NO', 'MFR_DISPLAY_LIST', 'MFR_NAME']),
}) {}

/** Who looks after the accounts of one branch, whose number is the parameter TQ_LOC. */
export const BranchAccountReps = store({
  model: BranchAccountRep,
  source: serverSource(server.branchAccountReps),
  requiredParams: 'TQ_LOC',
  autoLoad: true,
});

export const Employees = store({
  model: Employee,
  source: serverSource(server.employees),
});

/**
 * ACTIVE is among the parameters from the start, without the caller setting it.
 */
export const Suppliers = store({
  model: SupplierSearch,
  source: serverSource(server.suppliers),
  params: { ACTIVE: 'Y' },
});

export const ManufacturerSearches = store({
  model: ManufacturerSearch,
  source: serverSource(server.manufacturers),
});
