/*
 * Builds a form from the fields of a record and writes the values back only when they are applied.
 * A change of the record's kind rebuilds the inputs; a change of its values, or showing the tray,
 * fills them again. `save` validates, may refuse a choice that leaves the store empty, remembers
 * the records picked in look-ups and then sets the values.
 */
import type { DataRecord } from '../../data/record';
import type { Field as DataField } from '../../data/record/field';
import type { Params, Store } from '../../data/store';
import { checkValidation } from '../validation';
import { define, element, type Kind } from '../../foundation/component';
import { alert } from '../../foundation/controls';
import { plainMarks } from '../../foundation/text';
import { FieldSet } from '../fields/field-set';
import type { Input } from '../fields/input';
import type { LookupField } from '../lookups/lookup-field';
import { Tray } from './tray';

/** The records that were chosen in look-ups: a server can't be asked who an applied number was. */
const chosen = new WeakMap<DataRecord, ReadonlyMap<string, DataRecord | null>>();

const isLookup = (input: Input): input is LookupField => input.isOfType('lookup_field');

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
}) {
  protected override ready() {
    super.ready();
    // Followed before the values, since `#refill` writes into the inputs that `#build` has added.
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
    // Inputs of the former kind end first, or they would stand beside the new ones.
    for (const each of panel.inputs) each.end();
    for (const { name, inputConfig } of fields) {
      if (!inputConfig) continue;
      const { label, title } = inputConfig.given;
      panel.add(inputConfig.kind as Kind<Input>, { errorName: label ?? title, ...inputConfig.given, name });
    }
  }

  /**
   * Only fields with an input count: of two fields where one has no `inputConfig`, the result
   * holds a single entry.
   */
  get #values(): Params {
    const model = this.getModel()!;
    return Object.fromEntries(
      model.kind.fields.filter((each) => each.inputConfig).map(({ name }) => [name, model.get(name)]),
    );
  }

  /** What was typed and not applied is forgotten. */
  #refill() {
    const model = this.getModel();
    if (!model) return;
    const panel = this.getFieldPanel()!;
    panel.setValue(this.#values);
    for (const each of panel.inputs.filter(isLookup)) {
      const record = chosen.get(model)?.get(each.getName());
      // The remembered record is used only while it still matches the value. If 12 was picked and
      // the model has since been reset to empty, the two differ and the selection isn't restored.
      if (record && record.get(each.getValueField() ?? '') === each.getValue()) each.setSelection(record);
    }
  }

  protected override save() {
    const panel = this.getFieldPanel()!;
    // False keeps the tray open, here and below; falling off the end counts as done, so the tray
    // fires "save" and may hide.
    if (!checkValidation(panel.validate())) return false;
    const values = Object.fromEntries(
      Object.entries(panel.getValues()).map(([name, value]) => [name, plainMarks(value)]),
    );
    // Compared with false exactly, because without a store the result is undefined and the choice
    // must pass.
    if (this.getStore()?.wouldShowAny(values) === false) {
      void alert({ title: 'Notice', message: 'No Filter Results Found' });
      return false;
    }
    const model = this.getModel()!;
    const lookups = panel.inputs.filter(isLookup);
    // Stored before the model is set, so that a refill set off by the new values already finds
    // these records.
    chosen.set(model, new Map(lookups.map((each) => [each.getName(), each.getSelection()])));
    // Where `set` answers with something falsy, the event is fired here, so that applying is still
    // announced.
    if (!model.set(values)) model.fire('data_confirmed');
  }
}
