/*
 * Edits the dates, owners, amounts, codes and notes of an opportunity. Its inputs are tied to the
 * opportunity's fields by name, and the bindings decide from the opportunity's type which of them
 * are shown. Fields for codes write two things, the code and its description, and the description
 * goes back to a field of its own on the opportunity. A code that the opportunity came with keeps
 * the words it came with, so that loading a list isn't taken for an edit.
 */
import { DatePicker } from '../../components/dates';
import { inputsOf, NumberField, TextArea } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import type { BaseValidCode } from '../../data/code-lists/code-records';
import type { DataRecord } from '../../data/record';
import { bindings, define, field } from '../../foundation/component';
import { isEmpty } from '../../foundation/values';
import { Opportunity } from '../records/opportunity';
import { Owner } from './owner';

const opportunity = inputsOf(Opportunity);
type Coded =
  | 'INDUSTRY'
  | 'CONFIDENCE_LEVEL'
  | 'COST_SAVINGS_CATEGORY'
  | 'PROJECT_EXPENSE_TYPE'
  | 'RECURRENCE_TYPE';

/** The page shows a code's description alone. */
class Code extends define(fastFind.ValidCodes, {
  type: 'project_tracking_code',
  settings: { description: '' },
}) {
  static bindings = bindings<Code>({ displayValue: (me) => me.getDescription() });

  /**
   * The code and text that the field started with; null until first asked for.
   */
  #begun: { readonly code: unknown; readonly text: string } | null = null;

  protected override ready() {
    super.ready();
    this.#begin();
  }

  /** What the opportunity calls the code that it has stays: the list may have other words for it, which nobody has chosen. */
  #begin() {
    // Whichever of ready() and updateSelection() comes first fixes the pair. Later calls get the
    // same one back, however often the user has chosen since.
    return (this.#begun ??= { code: this.getValue(), text: this.getDescription() });
  }

  override updateSelection(chosen: DataRecord | null, old?: DataRecord | null) {
    super.updateSelection(chosen, old);
    // A code without a record isn't an emptied field: the code is still there, so its description
    // has to stay as well.
    if (!chosen && !isEmpty(this.getValue())) return;
    const { CODE, DESCRIPTION = '' } = (chosen ?? {}) as Partial<BaseValidCode>;
    const { code, text } = this.#begin();
    // Begun with MI and 'MINES', choosing FB gives 'Food', and going back to MI gives 'MINES'
    // again, not the list's 'Mining'. A code that began without a text gets the list's
    // description, and an emptied field gets ''.
    this.setDescription((chosen && CODE === code && text) || DESCRIPTION);
  }
}

/**
 * The list's name is put into the store's name: 'industry' gives 'valid_codes_industry_codes'.
 */
const code = (name: Coded, list: string, label: string) =>
  opportunity(Code, name, { store: `valid_codes_${list}_codes`, label, placeholder: label });
const labelled = (label: string) => ({ label, placeholder: label });

/** Types of a new opportunity that do without these fields. */
const without = {
  dates: 'FZ',
  owners: 'FZ',
  words: 'FZ',
  revenue: 'A',
  savings: 'BCD',
  kinds: 'AC',
} as const;

/**
 * Each letter in a string of `without` is one type. A new opportunity of type C is shown no
 * savings, expense type or recurrence, but is asked for revenue; one of type F is shown no dates,
 * owners or notes. A saved one, or one whose type isn't chosen yet, shows all the fields.
 */
const isAsked = (me: DetailsForm, what: keyof typeof without) => {
  const { isSaved, PROJECT_TYPE_CD } = me.getValue();
  return isSaved || !PROJECT_TYPE_CD || !without[what].includes(PROJECT_TYPE_CD);
};
/**
 * Ties a description to the opportunity's field for it, so that what Code sets ends up there. The
 * savings category is excluded, and its input below has no such binding.
 */
const described = (name: `${Exclude<Coded, 'COST_SAVINGS_CATEGORY'>}_DESC`) =>
  field((me: DetailsForm) => me.getValue(), name);

/** When, who, how much and how likely. */
export class DetailsForm extends define(opportunity.Form, {
  type: 'project_tracking_form_project_details',
  eConfig: {
    dtStart: opportunity(DatePicker, 'ESTIMATED_START', { ...labelled('Est. Start Date'), clearable: true }),
    dtFinish: opportunity(DatePicker, 'ESTIMATED_FINISH', {
      ...labelled('Est. finish Date'),
      clearable: true,
    }),
    selOwner: opportunity(Owner, 'TQ_OWNER', {
      ...labelled('Torvek Industries Owner'),
      errorName: 'TQ Owner',
    }),
    selCustomerOwner: opportunity(fastFind.CustomerContact, 'CUSTOMER_OWNER', {
      ...labelled('Customer Owner'),
      valueField: 'CONTACT_NAME',
    }),
    selIndustry: code('INDUSTRY', 'industry', 'Industry'),
    selConfidence: code('CONFIDENCE_LEVEL', 'confidence_level', 'Confidence Level'),
    numRevenue: opportunity(NumberField, 'POTENTIAL_REVENUE', {
      ...labelled('Potential Revenue'),
      minValue: 0,
      maxValue: 100_000_000,
    }),
    selSavings: code('COST_SAVINGS_CATEGORY', 'cost_savings', 'Cost Savings Category'),
    selExpense: code('PROJECT_EXPENSE_TYPE', 'project_expense', 'Expense Type'),
    selRecurrence: code('RECURRENCE_TYPE', 'project_recurrence', 'Recurrence'),
    txtRoadblocks: opportunity(TextArea, 'ROADBLOCK', labelled('Roadblocks')),
    txtNotebook: opportunity(TextArea, 'NOTEBOOK', labelled('Notebook')),
  },
}) {
  static bindings = bindings<DetailsForm>({
    dtStart: {
      when: (me) => isAsked(me, 'dates'),
      // The flag locks both dates without hiding them, so their values can still be read.
      disabled: (me) => me.getValue().ESTIMATE_TIME_UPDATE_FLAG,
    },
    dtFinish: {
      when: (me) => isAsked(me, 'dates'),
      disabled: (me) => me.getValue().ESTIMATE_TIME_UPDATE_FLAG,
    },
    selOwner: { when: (me) => isAsked(me, 'owners') },
    selCustomerOwner: {
      when: (me) => isAsked(me, 'owners'),
      // Contacts are looked up for the opportunity's current customer, so these two follow when
      // another customer is chosen.
      tqLoc: (me) => me.getValue().CUSTOMER_TQ_LOC,
      customerNo: (me) => me.getValue().CUSTOMER_NO || null,
    },
    selIndustry: { description: described('INDUSTRY_DESC') },
    selConfidence: { description: described('CONFIDENCE_LEVEL_DESC') },
    numRevenue: { when: (me) => isAsked(me, 'revenue') },
    selSavings: { when: (me) => isAsked(me, 'savings') },
    selExpense: { when: (me) => isAsked(me, 'kinds'), description: described('PROJECT_EXPENSE_TYPE_DESC') },
    selRecurrence: { when: (me) => isAsked(me, 'kinds'), description: described('RECURRENCE_TYPE_DESC') },
    txtRoadblocks: { when: (me) => isAsked(me, 'words') },
    txtNotebook: { when: (me) => isAsked(me, 'words') },
  });
}
