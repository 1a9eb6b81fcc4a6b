import { define, Display, element, nothing } from '../../foundation/component';
import { facts, type Labelled } from '../displays/labelled';
import { EditableContainer } from './editable-container';

class Facts extends define(Display, {
  type: 'display_facts',
  settings: { rows: null as ((data: any) => readonly Labelled[]) | null },
}) {
  override template(data: unknown) {
    return data ? facts(this.getRows()?.(data) ?? []) : nothing;
  }
}

/**
 * A part of a review: labels and their values, and a button that leads to where they are edited:
 * `element(LabelledSection, { title: 'OCN Info', display: { rows: (order: Order) => [['FOB:', order.fob]] } })`.
 */
export class LabelledSection extends define(EditableContainer, {
  type: 'labelled_section',
  eConfig: { display: element(Facts) },
}) {}
