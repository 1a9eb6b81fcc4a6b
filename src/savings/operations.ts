/*
 * Describes the server calls behind cost savings: what each is named, which fields it needs and
 * what to say when it fails. Lists and lookups stand alone as sources for stores, while calls
 * about one record are gathered in the costSavings service. Reads name 'savings' under shows and
 * writes name it under changes, so both sides must keep the same word. Both kinds of account load
 * through customerDetail, which is why it has two sets of required fields.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';

/**
 * Creating and updating share this text, so a person reads the same words whichever of the two
 * failed.
 */
const saveFailed = 'There was a problem saving the cost savings item. Please try again later.';

/**
 * Goes to the three account lists; the list of savings and the lookups do without it.
 */
const list = { timeout: 60_000 };

/**
 * Needs a location and answers with corporate accounts, whereas localAccounts takes the same field
 * for the customers of branches.
 */
export const corporateAccounts = operation({
  name: 'TorvekMobileCostSavings.CorporateAccountList',
  shows: ['savings'],
  required: ['TQ_LOC'],
  options: list,
});
export const localAccounts = operation({
  name: 'TorvekMobileCostSavings.CostSavingsDrillthrough',
  shows: ['savings'],
  required: ['TQ_LOC'],
  options: list,
});
/**
 * Found by corporate number instead of location, yet its rows are read as LocalAccount, like those
 * of localAccounts.
 */
export const accountsOfCorporation = operation({
  name: 'TorvekMobileCostSavings.CustomersForNationalAccount',
  shows: ['savings'],
  required: ['NATL_ACCT_NO'],
  options: list,
});
/**
 * Just the location is required. The filters of the Items store travel as further parameters and
 * may be left out.
 */
export const items = operation({
  name: 'TorvekMobileCostSavings.CostSavingsList',
  shows: ['savings'],
  required: ['TQ_LOC'],
});
/** The chosen code travels as VAS_CTL_NO. */
export const templateFields = operation({
  name: 'TorvekMobileCostSavings.VASTemplateFields',
  shows: [],
  required: ['VAS_CTL_NO'],
});
/**
 * Shows nothing of the savings, so it has no 'savings' tag; it needs both the text sought and the
 * field to seek it in.
 */
export const anyValue = operation({
  name: 'TorvekMobileFastFind.Generic',
  shows: [],
  required: ['query', 'fieldName'],
});

/** Each of them tells the person itself when it fails. */
export const costSavings = service({
  customerDetail: operation({
    name: 'TorvekMobileCostSavings.CustomerDetail',
    shows: ['savings'],
    required: [['TQ_LOC', 'CUSTOMER_NO'], ['NATL_ACCT_NO']],
    options: { failureMessage: 'Unable to load cost savings account. Please try again later' },
  }),
  viewCostSavingsDetail: operation({
    name: 'TorvekMobileCostSavings.ViewCostSavingsDetail',
    shows: ['savings'],
    required: ['TQ_LOC', 'VAS_CTL_NO'],
    answers: 'VAS_CTL_NO',
    options: { failureMessage: 'Unable to load cost savings item. Please try again later' },
  }),
  createCostSavings: operation({
    name: 'TorvekMobileCostSavings.CreateCostSavings',
    changes: ['savings'],
    adds: true,
    answers: 'VAS_CTL_NO',
    options: { failureMessage: saveFailed },
  }),
  updateCostSavings: operation({
    name: 'TorvekMobileCostSavings.UpdateCostSavings',
    changes: ['savings'],
    options: { failureMessage: saveFailed },
  }),
  setStatus: operation({
    name: 'TorvekMobileCostSavings.SetStatusForCostSavings',
    changes: ['savings'],
    options: {
      subject: 'decision',
      failureMessage: "There was a problem updating the cost savings item's status. Please try again later.",
    },
  }),
  addAttachments: operation({
    name: 'TorvekMobileCostSavings.AddAttachments',
    changes: ['savings'],
    adds: true,
    options: { failureMessage: 'There was a problem adding the attachment(s). Please try again later.' },
  }),
  removeAttachments: operation({
    name: 'TorvekMobileCostSavings.RemoveAttachments',
    changes: ['savings'],
    options: { failureMessage: 'There was a problem removing the attachment(s). Please try again later.' },
  }),
  signature: operation({
    name: 'TorvekMobileCostSavings.Signature',
    changes: ['savings'],
    required: ['TQ_LOC', 'CUSTOMER_NO', 'VAS_CTL_NO', 'PRINTED_SIGNATURE', 'SIGNATURE'],
    options: { failureMessage: 'There was a problem saving the signature. Please try again later.' },
  }),
  costSavingsEmail: operation({
    name: 'TorvekMobileCostSavings.CostSavingsEmail',
    changes: [],
    adds: true,
    required: ['TQ_LOC', 'CUSTOMER_NO', 'VAS_CTL_NO', 'EMAIL_TO_ADDRESS'],
    options: { failureMessage: 'There was a problem sending the receipt email. Please try again later.' },
  }),
});
