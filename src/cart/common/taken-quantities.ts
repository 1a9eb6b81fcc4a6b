import { NumberField } from '../../components/fields';
import { checkValidation } from '../../components/validation';
import type { Container } from '../../foundation/component';

/**
 * Whether each quantity there is what was typed or pasted. Whoever goes on right after one that wasn't taken hears of it,
 * once: they would order what stood there before.
 */
export const areQuantitiesTaken = (place: Container | null) =>
  (place?.getItemsOfType(NumberField, true) ?? []).every((each) => checkValidation(each.unanswered()));
