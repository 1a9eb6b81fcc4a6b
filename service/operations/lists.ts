/*
 * Serves the fixed choices that forms offer: codes, account representatives, and countries with
 * their states or provinces. Code lists and representatives go through `page`, while places are
 * returned whole under `list`. Two small factories, `rows` and `states`, build most of the
 * operations from a list.
 */
import {
  carriers,
  codeLists,
  costSavings,
  orderSources,
  shipCharges,
  shipMethods,
} from '../company/code-lists.ts';
import type { Company } from '../company/company.ts';
import { employees } from '../company/employees.ts';
import { organisation } from '../company/organisation.ts';
import { auStates, caProvinces, countries, mxStates, type State, usStates } from '../company/places.ts';
import { GENERAL_ERROR, type Operation, type Operations, page, Refusal } from '../operation.ts';

export const lists: Operations = {
  'ValidCodesList.List': {
    required: ['codeType'],
    answer(call) {
      const codes = codeLists[call.params.codeType ?? ''];
      if (!codes) throw new Refusal(GENERAL_ERROR, `There is no code type ${call.params.codeType}.`);
      // `Object.entries` puts codes that look like whole numbers first, in rising order, wherever
      // they stand in the list. Each code is sent with a space after it.
      const rows = Object.entries(codes).map(([code, description]) => ({
        CODE_VALUE: `${code} `,
        DESCRIPTION: description,
      }));
      return page(call, rows);
    },
  },
  'ValidCodesList.CarrierCodes': rows(carriers),
  'ValidCodesList.OMOrderSourceTypes': rows(orderSources.filter((each) => each.VALID_TO_DISPLAY === 'Y')),
  'ValidCodesList.OrderSourceCodes': rows(orderSources),
  'ValidCodesList.ShipChargesCodes': rows(shipCharges),
  'ValidCodesList.ShipMethodCodes': rows(shipMethods),
  'TorvekMobileCostSavings.Codes': rows(costSavings),
  'ValidCodesList.BranchAccountReps': {
    answer(call) {
      const { TQ_LOC } = call.params;
      // Employees without an account are left out, because the account is the USERID of the row. A
      // missing or empty TQ_LOC gives the representatives of every branch.
      const found = call.company
        .get(employees)
        .filter((each) => each.TQ_ACCOUNT && (!TQ_LOC || each.EMP_TQ_LOC === TQ_LOC))
        .map((each) => ({ NAME: each.EMP_DISPLAY_NAME, USERID: each.TQ_ACCOUNT }));
      return page(call, found);
    },
  },

  'Lists.Countries': states(() => countries),
  'Lists.UsStates': states(() => usStates),
  'Lists.UsStatesWithBranches': states((company) => withBranches(company, 'US', usStates)),
  'Lists.CnProvinces': states(() => caProvinces),
  'Lists.CnProvincesWithBranches': states((company) => withBranches(company, 'CA', caProvinces)),
  'Lists.MxStates': states(() => mxStates),
  'Lists.AuStates': states(() => auStates),
};

/**
 * The list is fixed when the module loads, filtered ones included; only the paging happens at each
 * call.
 */
function rows(list: readonly object[]): Operation {
  return { answer: (call) => page(call, list) };
}

/**
 * Takes a function, not a list, because the lists limited to states with branches depend on the
 * company of the call.
 */
function states(list: (company: Company) => readonly State[]): Operation {
  return { answer: ({ company }) => ({ success: true, list: list(company) }) };
}

/**
 * The country is compared first, so that a code used in two countries does not count for the wrong
 * one. The result keeps the order of `all`, and a branch whose state is not in `all` adds nothing.
 */
function withBranches(company: Company, country: string, all: readonly State[]): State[] {
  const used = new Set(
    company
      .get(organisation)
      .branches.filter(({ address }) => address.country === country)
      .map(({ address }) => address.state),
  );
  return all.filter(({ code }) => used.has(code));
}
