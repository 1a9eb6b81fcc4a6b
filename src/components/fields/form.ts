import type { DataRecord, Problem, RecordClass } from '../../data/record';
import {
  bindings,
  Container,
  define,
  element,
  field,
  type Given,
  type Kind,
  Panel,
  validation,
  type Validation,
} from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import { areEqual } from '../../foundation/values';
import { beforeLookedUp } from '../looked-up';
import './form.css';
import type { Field } from './field';
import { formsInTrays } from './forms-in-trays';
import type { Input } from './input';
import { InputGroup } from './input-group';
import { TypedField } from './typed-field';

/** Fields side by side; `flex` gives one a larger share. */
export class FieldRow extends define(Container, { type: 'field_row' }) {
  static css = 'pair';
}

const FormBase = define(InputGroup, {
  type: 'record_form',
  settings: {
    value: null as unknown,
    /** What it makes of anything but a record of this class, also of nothing. */
    model: null as RecordClass<any> | null,
    /**
     * Edited as a copy, which is the value: it takes over what `submit` saves. The rest is forgotten with the page,
     * and each time that a tray is hidden.
     */
    original: null as unknown,
  },
});

/**
 * Edits a record, which is its value: each input writes into the field that it names. What the record says is
 * wrong stands at the inputs, too. `inputsOf` names the record once, for the form and for the table of its inputs:
 *
 *     const address = inputsOf(Address);
 *
 *     class AddressForm extends define(address.Form, {
 *       type: 'address_form',
 *       eConfig: {
 *         txtCity: address(Text, 'CITY', { placeholder: 'City', required: true }),
 *         txtZip: address(Text, 'POSTAL_CODE', { placeholder: 'Zip', inputFilter: /\d/, maxLength: 5 }),
 *       },
 *     }) {}
 *
 * A form within another edits the same record.
 */
export class Form<Edited extends DataRecord = any> extends FormBase {
  declare readonly $settings: InstanceType<typeof FormBase>['$settings'] & {
    readonly value: Edited | null;
    readonly original: Edited | null;
  };
  declare getValue: () => Edited;
  declare getOriginal: () => Edited | null;

  static css = 'form';
  static bindings = bindings<Form>({ value: (me) => me.#copyOfOriginal ?? formAround(me)?.getValue() });

  #copied: Edited | null = null;
  #copy: Edited | null = null;
  /** What the copy held at first. */
  #first: ReturnType<typeof valuesOf> | null = null;
  /** What it held when the person began with it: whatever was filled in before is no change of theirs. */
  #begun: { readonly of: Edited; readonly values: ReturnType<typeof valuesOf> } | null = null;

  /** The inputs at which the record's words stand. */
  readonly #told = new Set<Input>();
  #followsMending = false;

  /** One copy of each original, whatever else happens to that: what was typed stays. */
  get #copyOfOriginal(): Edited | null {
    const original = this.getOriginal();
    if (original !== this.#copied) {
      this.#copy = peek(() => original && original.deepClone());
      this.#first = peek(() => this.#copy && valuesOf(this.#copy));
    }
    this.#copied = original;
    return this.#copy;
  }

  applyValue(value: Edited | object | null): Edited | null {
    const Model = this.getModel();
    if (!Model || value instanceof Model) return value as Edited | null;
    const around = formAround(this);
    return around && value === around.getValue() ? (value as Edited | null) : new Model(value ?? {});
  }

  protected override ready() {
    super.ready();
    const tray = this.up(Panel);
    if (tray) this.keep(tray.on('hide', () => this.#forget()));
    this.keep(formsInTrays.note(this));
    // Another record may have come under the cursor before somebody types.
    for (const event of ['pointerdown', 'focusin', 'keydown'] as const)
      this.listen(this.el, event, () => this.#begin(), { capture: true });
  }

  #begin() {
    const of = this.getValue();
    if (of && (of !== this.#begun?.of || !of.hasChanges)) this.#begun = { of, values: valuesOf(of) };
  }

  /** It holds something that the person has changed and not saved; the rest of its record may be saved apart. */
  get isChanged(): boolean {
    const { of, values } = this.#begun ?? {};
    if (!of?.hasChanges || of !== this.getValue()) return false;
    // A list counts its own changes.
    const mayWait = (name: string, value: unknown) => of.isModified(name) || Array.isArray(value);
    return Object.entries(valuesOf(of)).some(
      ([name, value]) => mayWait(name, value) && !areEqual(value, values![name]),
    );
  }

  /** Tells when a value of the edited record changes; another record that is edited now is no change. */
  followEdit(read: (edited: Edited) => unknown, changed: () => void) {
    this.followChange(
      () => {
        const edited = this.getValue();
        return { edited, value: read(edited) };
      },
      (now, before) => {
        if (now.edited === before.edited && now.value !== before.value) changed();
      },
    );
  }

  /** What a choice asks for next can come below the end of the page, where nobody would look for it. */
  protected showAfter(choice: (edited: Edited) => unknown, part: () => Element | null | undefined) {
    this.followEdit(choice, () => part()?.scrollIntoView({ block: 'nearest' }));
  }

  /**
   * Texts that belong to a choice, as a postal code does to its country, are emptied once another choice takes its
   * place. Whatever has come together with that one stays.
   */
  protected emptyWithout(choice: (edited: Edited) => unknown, names: readonly (keyof Edited & string)[]) {
    // While somebody searches for the next one, there is none.
    let last: unknown;
    this.followChange(
      () => {
        const edited = this.getValue();
        return { edited, chosen: choice(edited), texts: names.map((name) => edited.get(name) as unknown) };
      },
      (now, before) => {
        const isSame = now.edited === before.edited;
        last = isSame ? before.chosen || last : null;
        if (!last || !now.chosen || now.chosen === last) return;
        const left = names.filter((_name, at) => now.texts[at] === before.texts[at]);
        now.edited.setAny(Object.fromEntries(left.map((name) => [name, ''])));
      },
    );
  }

  #forget() {
    this.#copied = null;
    if (this.getOriginal()) this.setValue(this.#copyOfOriginal);
  }

  /**
   * Gives the original what has been changed here, for a page that sends it later. The rest stays as it has become
   * meanwhile.
   */
  takeOver() {
    const original = this.getOriginal();
    if (!original) return;
    const [first, edited] = [this.#first!, this.getValue()];
    const said = { ...valuesOf(edited), ...beforeLookedUp(edited) };
    // A list that is set counts as changed, also with the same rows.
    const changed = Object.entries(said).filter(([name, value]) => !areEqual(value, first[name]));
    original.setAny(Object.fromEntries(changed));
    // It goes again the next time: it may have been refused, or be set back.
    for (const [name] of changed) delete first[name];
  }

  /**
   * To be called when the record is sent. What it answers gives the original what was sent, with what the server
   * has made of it; what was typed since then stays here.
   */
  beginSave(): (made?: object) => void {
    const [edited, original] = [this.getValue(), this.getOriginal()];
    const finish = edited.beginSave();
    return (made = {}) => {
      finish();
      edited.set(made, { dirty: false });
      original?.setAny({ ...valuesOf(edited), ...Object.fromEntries(edited.modified), ...made });
      original?.commit(false, null, true);
    };
  }

  override takeDefault() {
    if (!this.getValue() && this.getModel()) this.setValue(null);
  }

  /** It changes what the server has, and makes nothing new of it. */
  protected get isStored(): boolean {
    const original = this.getOriginal();
    return original ? !original.phantom : !!formAround(this)?.isStored;
  }

  /** Nobody has changed here what the server has. */
  #isAsSaved(name: string): boolean {
    return this.isStored && !this.getValue().isModified(name);
  }

  /** Whether a code counts that its list has no more. */
  keepsCode(name: string): boolean {
    return this.#isAsSaved(name);
  }

  /** What was saved elsewhere, such as two e-mail addresses, keeps nobody from saving something else here. */
  #ownAnswer(input: Input): Validation {
    const isTheirs = input instanceof TypedField && !input.hitch && this.#isAsSaved(input.getName());
    const own = input.validate();
    if (!isTheirs || own.required.length) return own;
    input.showErrors([]);
    return validation();
  }

  /** What the record says is wrong, and stands at an input, may be mended in another one, as where two passwords differ. */
  #followMending() {
    if (this.#followsMending) return;
    this.#followsMending = true;
    this.follow(
      () => this.#problems,
      (problems) => {
        for (const input of this.#told) {
          if (problems.some(isAt(input))) continue;
          this.#told.delete(input);
          input.showErrors([]);
        }
      },
    );
  }

  get #problems(): readonly Problem[] {
    return this.getValue()?.validate() ?? [];
  }

  protected override answers(): Validation[] {
    const problems = this.#problems;
    return this.inputs.map((input) => {
      const { hitch } = input;
      const own = this.#ownAnswer(input);
      const errors = problems.filter(isAt(input));
      this.#told.delete(input);
      // Whatever is missing has been named, and the record's words are about this very field.
      if (!errors.length || own.required.length) return own;
      // What was typed hasn't reached the record, whose words would be about nothing.
      const messages = hitch ? own.errors : errors.map(({ message }) => message);
      input.showErrors(messages.slice(0, 1));
      this.#told.add(input);
      this.#followMending();
      return validation([], messages);
    });
  }
}

const isAt =
  (input: Input) =>
  ({ field, shownAt = field }: Problem) =>
    shownAt === input.getName();

/** Without the id: only the server gives another one. */
function valuesOf(edited: DataRecord) {
  const { [edited.kind.idProperty]: _id, ...values } = edited.getData(true);
  return values;
}

/** Where an input stands doesn't change. */
const formAround = (input: Input): Form | null => peek(() => input.up(Form));

type Fitting<Values, Value> = {
  [Name in keyof Values]: NonNullable<Values[Name]> extends NonNullable<Value> ? Name : never;
}[keyof Values] &
  string;

/** Makes the rows of a form's table: a kind of input, the field of the record that it edits, and what it says. */
export function inputsOf<Edited extends DataRecord>(model: RecordClass<Edited>) {
  const row = <Made extends Input>(
    kind: Kind<Made>,
    name: Fitting<Edited['$values'], Made['$settings']['value']>,
    given: Given<Made['$settings']> = {},
  ) => {
    const { placeholder, label } = given as Given<Field['$settings']>;
    return element<Made>(kind, {
      name,
      value: field((input: Input) => formAround(input)?.getValue(), name as never),
      errorName: label || placeholder,
      ...given,
    } as Given<Made['$settings']>);
  };
  // A value from the start, so that bindings find a record.
  const settings = { model, value: {} as Edited };
  return Object.assign(row, { Form: define(Form<Edited>, { type: 'record_form', settings }) });
}
