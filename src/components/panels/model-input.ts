import type { DataRecord } from '../../data/record';
import type { Field as DataField } from '../../data/record/field';
import type { Params, Store } from '../../data/store';
import { checkValidation } from '../../data/validation';
import { define, element, type Kind } from '../../foundation/component';
import { alert } from '../../foundation/controls';
import { FieldSet } from '../fields/field-set';
import type { Input } from '../fields/input';
import { Tray } from './tray';

/** Edits a record whose fields say by which input; what is typed counts once it is applied. */
export class ModelInput extends define(Tray, {
  type: 'panel_model_input',
  settings: {
    model: null as DataRecord | null,
    /** Refuses choices with which this one would show nothing. */
    store: null as Store<any> | null,
  },
  eConfig: {
    fieldPanel: element(FieldSet, { cls: 'form' }),
    btnSave: { text: 'Apply' },
  },
  eLayout: ['...', 'fieldPanel'],
}) {
  protected override ready() {
    super.ready();
    this.follow(
      () => this.getModel()?.kind,
      (kind) => this.#build(kind?.fields ?? []),
    );
    this.follow(
      () => this.getModel() && this.#values,
      () => this.#refill(),
    );
    this.on('show', () => this.#refill());
  }

  #build(fields: readonly DataField[]) {
    const panel = this.getFieldPanel()!;
    for (const each of panel.inputs) each.end();
    for (const { name, inputConfig } of fields) {
      if (!inputConfig) continue;
      const { label, title } = inputConfig.given;
      panel.add(inputConfig.kind as Kind<Input>, { errorName: label ?? title, ...inputConfig.given, name });
    }
  }

  get #values(): Params {
    const model = this.getModel()!;
    return Object.fromEntries(
      model.kind.fields.filter((each) => each.inputConfig).map(({ name }) => [name, model.get(name)]),
    );
  }

  /** What was typed and not applied is forgotten. */
  #refill() {
    if (this.getModel()) this.getFieldPanel()!.setValue(this.#values);
  }

  protected override save() {
    const panel = this.getFieldPanel()!;
    if (!checkValidation(panel.validate())) return false;
    const values = panel.getValues();
    if (this.getStore()?.wouldShowAny(values) === false) {
      void alert({ title: 'Notice', message: 'No Filter Results Found' });
      return false;
    }
    return this.getModel()?.set(values);
  }
}
