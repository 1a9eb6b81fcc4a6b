import type { DataRecord } from '../../data/record';
import { bindings, define, element } from '../../foundation/component';
import { Form } from '../fields/form';
import { WizardStep } from '../navigation';
import type { Section } from './section';

/** A section as a step of a wizard, which writes into the wizard's own record: `element(SectionStep, step(header))`. */
export class SectionStep extends define(WizardStep, {
  type: 'section_step',
  settings: { record: null as DataRecord | null },
  eConfig: { form: element(Form) },
}) {
  static bindings = bindings<SectionStep>({ form: { value: (me) => me.getRecord() } });
}

export const step = ({ title, form }: Section, text = 'Done') => ({ title, form, btnContinue: { text } });
