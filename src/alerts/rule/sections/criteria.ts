/*
 * Describes the section for a rule's criteria: a form that edits the groups of conditions, and
 * rows that put each group into words. The form takes the fields on offer from the rule's type,
 * while the rows need only the conditions and the code list of operators.
 */
import { lines } from '../../../components/displays/contact';
import { inputsOf } from '../../../components/fields';
import type { Section } from '../../../components/sections';
import { validCodes } from '../../../data/code-lists/valid-codes';
import { bindings, define, element, html } from '../../../foundation/component';
import { CriteriaGroups } from '../criteria/groups';
import { comparedText } from '../criterion-input';
import { EditedRule } from '../edited-rule';
import { type Criterion, offeredCriteria } from '../rule';

const rule = inputsOf(EditedRule);

class CriteriaForm extends define(rule.Form, {
  type: 'alerts_form_criteria',
  eConfig: { groups: rule(CriteriaGroups, 'CONDITIONS') },
}) {
  static bindings = bindings<CriteriaForm>({
    readOnly: (me) => !me.getValue().IS_EDITABLE,
    groups: {
      fields: (me) => {
        const { type } = me.getValue();
        return type ? offeredCriteria(type) : [];
      },
      // Compared with false, so that criteria are needed also while no type is chosen or when the
      // type leaves this open.
      needsCriteria: (me) => me.getValue().type?.CRITERIA_REQUIRED !== false,
    },
  });
}

function criterionText(criterion: Criterion, index: number) {
  const { NAME, OPERATOR } = criterion;
  const operators = validCodes.getCodes('alerts_operators')?.rows;
  // CODE is converted because OPERATOR is a number. If the list or the code is absent, the text
  // goes without an operator.
  const operator = operators?.find(({ CODE }) => Number(CODE) === OPERATOR)?.DISPLAY;
  // Empty parts drop out before joining. A second condition on "Created" whose operator reads "is"
  // becomes "and Created is 03/08/2026".
  return [index > 0 && 'and', NAME, operator, comparedText(criterion)].filter(Boolean).join(' ');
}

export const criteriaSection: Section<EditedRule> = {
  title: 'Alert Criteria',
  subTitle: 'Criteria',
  form: element(CriteriaForm),
  // A group without conditions keeps its row, with null as content, so the numbering follows the
  // form's groups.
  rows: ({ CONDITIONS }) =>
    CONDITIONS.map((group, index) => [
      `Criteria group ${index + 1}`,
      group.CONDITIONS.length ? html`${lines(...group.CONDITIONS.map(criterionText))}` : null,
    ]),
};
