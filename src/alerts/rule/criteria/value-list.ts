import { DynamicInputWidget } from '../../../components/dynamic-inputs';
import { Input } from '../../../components/fields';
import { InputGroup } from '../../../components/fields/input-group';
import {
  bindings,
  bound,
  type Bound,
  define,
  element,
  type ElementConfig,
} from '../../../foundation/component';
import { isEmpty } from '../../../foundation/values';
import { criterionInput } from '../criterion-input';
import { ONE_OF } from '../criterion';
import type { Criterion } from '../rule';

type Value = Bound<Criterion['VALUE']>;

class ListedValue extends define(InputGroup, {
  type: 'alerts_listed_value',
  settings: { value: null as Criterion['VALUE'], criterion: null as Criterion | null },
  eConfig: { input: element(Input) },
}) {
  static bindings = bindings<ListedValue>({
    input: (me) => {
      const criterion = me.getCriterion();
      const value = bound(
        () => me.getValue(),
        (changed) => me.setValue(changed),
      );
      return criterion && criterionInput(criterion, { value, required: false });
    },
  });

  /** Texts, as the list holds them: a number would be another value, for which all inputs were made anew. */
  applyValue(value: unknown) {
    return isEmpty(value) ? null : String(value);
  }

  focus() {
    (this.getInput() as (Input & { focus?(): void }) | null)?.focus?.();
  }
}

/** Several values of a criterion, each in an input of its own. */
class ValueList extends define(DynamicInputWidget, {
  type: 'alerts_field_within_selector',
  settings: { criterion: null as Criterion | null },
  eLayout: ['btnAdd', 'rows'],
}) {
  static bindings = bindings<ValueList>({
    inputCfg: (me) => element(ListedValue, { criterion: me.getCriterion() }),
    btnAdd: { text: (me) => `Add ${me.getCriterion()?.NAME ?? ''}` },
  });
}

const asText = (values: readonly unknown[]) => (values.length ? values.join(',') : null);

/** A rule holds the list as one text. What is typed here stays in its input, also with a comma. */
function asList({ get, set }: Value) {
  let own: readonly unknown[] = [];
  return bound(
    () => {
      const text = get(undefined) ?? null;
      if (text === asText(own)) return own;
      return text === null ? [] : String(text).split(',');
    },
    (values: readonly unknown[]) => {
      own = values;
      set?.(asText(values), undefined);
    },
  );
}

/** The input for the value of a criterion, by its type and operator; null for one without a type. */
export function valueInput(criterion: Criterion, value: Value): ElementConfig<Input> | null {
  if (criterion.OPERATOR !== ONE_OF || !criterion.TYPE) return criterionInput(criterion, { value });
  return element(ValueList, { criterion, value: asList(value), required: true, errorName: criterion.NAME });
}
