/*
 * Offers the choices and code lists that several screens share. Fixed choices are built once at
 * loading; states and countries are looked up through `validCodes` at each call, by way of
 * corporate code, country code and the id of a list. Only the security questions are fetched here,
 * and they stay null until `loadReferenceData` has succeeded.
 */
import { validCodes } from './code-lists/valid-codes';
import type { CodeStore } from './code-lists/valid-codes-store';
import * as server from './operations';
import type { AnyReply } from './request/operation';
import { request } from './request/request';
import { session } from './session/current';
import { unnoticed } from './session/silent';

export interface Choice {
  readonly value: string;
  readonly label: string;
}

export interface SecurityQuestion {
  readonly questionNumber: string | number;
  readonly question: string;
}

/**
 * Keeps the order of the keys as written, except that whole numbers such as 1, 2 and 3 come first,
 * ascending, as in any JavaScript object.
 */
const choices = (labels: Readonly<Record<string, string>>): readonly Choice[] =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));

/** The company's countries by their corporate codes, and the lists of their states. */
const countries: Readonly<Record<string, { code: string; label: string }>> = {
  1: { code: 'US', label: 'United States' },
  2: { code: 'CA', label: 'Canada' },
  3: { code: 'MX', label: 'Mexico' },
};

/**
 * Ids of the code lists by country. Mexico has the same list for both uses, so its states aren't
 * narrowed to those with branches.
 */
const states: Readonly<Record<string, { all: string; withBranches: string }>> = {
  US: { all: 'valid_codes_us_state_codes', withBranches: 'valid_codes_us_state_with_branches_codes' },
  CA: { all: 'valid_codes_ca_prov_codes', withBranches: 'valid_codes_ca_prov_with_branches_codes' },
  MX: { all: 'valid_codes_mx_state_codes', withBranches: 'valid_codes_mx_state_codes' },
};

/**
 * Without an id, as for a country that `states` doesn't have, the answer is null and no list is
 * asked for.
 */
const storeOf = (id: string | undefined): CodeStore | null => (id ? validCodes.getCodes(id) : null);

/** Lists that several screens offer. `refreshCodes` of a list of codes tells when it can be used. */
export const referenceData = {
  orderSearchTypes: choices({ A: 'Orders and Quotes', O: 'Orders', Q: 'Quotes', W: 'Unfinished' }),
  orderSearchViewTypes: choices({ C: 'Customer', U: 'User' }),
  orderSearchStatusTypes: choices({ O: 'Open', C: 'Closed', B: 'Open and Closed' }),
  orderSearchSortTypes: choices({ 1: 'Order Number', 2: 'PO Number', 3: 'Order Date' }),

  /** Questions for the registration, below their list's heading; null until the server has answered. */
  securityQuestions: null as readonly SecurityQuestion[] | null,

  async loadReferenceData() {
    const outcome = await request(server.securityQuestions, {}, unnoticed);
    // A failed request leaves what was there before, be it null or the questions of an earlier
    // load.
    if (!outcome.success) return;
    const questions: readonly AnyReply[] = outcome.data.securityQuestions ?? [];
    // The list is replaced as a whole, so loading again doesn't repeat the heading. Number 0 marks
    // the heading; the reply wraps each value in an array, of which the first entry counts.
    referenceData.securityQuestions = [
      { questionNumber: 0, question: 'Security Question' },
      ...questions.map(({ securityQuestionNo, securityQuestion }) => ({
        questionNumber: securityQuestionNo[0],
        question: securityQuestion[0],
      })),
    ];
  },

  getCountries: () => storeOf('valid_codes_country_codes')!,
  getCountryCode: (corpCode: string) => countries[corpCode]?.code ?? null,
  getStateOptions: (country: string) => storeOf(states[country]?.all),
  getBranchStateOptions: (country: string) => storeOf(states[country]?.withBranches),
  isStatesLoaded: (country: string) => !!referenceData.getStateOptions(country),
  isBranchStatesLoaded: (country: string) => !!referenceData.getBranchStateOptions(country),

  /** The country of a corporate code with those of its states that have branches. */
  getBranchStatesByCorpCode(corpCode: string) {
    // The empty object lets an unknown corporate code through: code, label and states all become
    // null.
    const { code: countryCode, label } = countries[corpCode] ?? {};
    const isSister = session.env === 'BRELDA' && corpCode === '1';
    return {
      countryCode: countryCode ?? null,
      label: isSister ? 'Australia' : (label ?? null),
      states: countryCode ? referenceData.getBranchStateOptions(countryCode) : null,
    };
  },

  getStateLabel(corpCode: string, state: string): string | null {
    // Looks in the full list, not only among states with branches: '2' leads to CA and its list of
    // all provinces. An unknown corporate code or state gives null.
    const list = referenceData.getStateOptions(referenceData.getCountryCode(corpCode) ?? '');
    return list?.allRows.find((each) => each.code === state)?.name ?? null;
  },
};
