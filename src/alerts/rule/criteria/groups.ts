/*
 * Nests the criteria of a rule: CriteriaGroups holds a GroupInput for each group, and that holds a
 * Criteria list with a CriterionForm for each criterion. The fields that can be tested are passed
 * down through the levels, while changed values come up, each level wrapping them in its own
 * shape.
 */
import { DynamicInputWidget } from '../../../components/dynamic-inputs';
import { InputGroup } from '../../../components/fields/input-group';
import {
  bindings,
  bound,
  Bound,
  define,
  element,
  type Validation,
  validation,
} from '../../../foundation/component';
import type { CriteriaGroup, Definition } from '../rule';
import { CriterionForm } from './criterion-form';
import './criteria.css';

const offered = { fields: [] as readonly Definition[] };

class Criteria extends define(DynamicInputWidget, { type: 'alerts_list_conditions', settings: offered }) {
  static bindings = bindings<Criteria>({
    // Hands down a getter instead of the list itself, so a form reads the fields that are offered
    // at that time.
    inputCfg: (me) => element(CriterionForm, { fields: bound(() => me.getFields()) }),
    btnAdd: { text: (me) => (me.inputs.length ? 'And When' : 'When') },
  });
}

class GroupInput extends define(InputGroup, {
  type: 'alerts_list_condition_group_list_item',
  settings: { ...offered, value: { COMBINATOR: 'AND', CONDITIONS: [] } as CriteriaGroup, label: 'Alert Me' },
  eConfig: { criteria: element(Criteria) },
}) {
  static bindings = bindings<GroupInput>({
    criteria: {
      // Only CONDITIONS goes to the inner list; a change is merged into the group, which keeps its
      // COMBINATOR.
      fields: (me) => me.getFields(),
      value: new Bound<any, GroupInput>(
        (me) => me.getValue().CONDITIONS,
        (CONDITIONS, me) => me.setValue({ ...me.getValue(), CONDITIONS }),
      ),
    },
  });
}

/** The criteria of a rule in their groups. Groups can be taken away, but the first one. */
export class CriteriaGroups extends define(DynamicInputWidget, {
  type: 'alerts_list_condition_groups',
  settings: {
    ...offered,
    value: [] as readonly CriteriaGroup[],
    /** Each group needs a criterion. */
    needsCriteria: false,
  },
  eConfig: { btnAdd: null },
}) {
  static bindings = bindings<CriteriaGroups>({
    inputCfg: (me) => element(GroupInput, { fields: bound(() => me.getFields()) }),
  });

  /**
   * Counts inputs, not finished criteria: one that was merely begun is enough here, and
   * super.validate() takes over. One empty group among several suffices for the message.
   */
  override validate(): Validation {
    const isLacking = this.inputs.some((group) => !(group as GroupInput).getCriteria()!.inputs.length);
    if (!isLacking || !this.getNeedsCriteria()) return super.validate();
    return {
      ...validation([], ['You must define at least one criteria for this alert.']),
      title: 'Required',
    };
  }
}
