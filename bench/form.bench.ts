/*
 * Compares a form of sixty text fields written with plain DOM calls against one made of the form
 * components, first for opening it and then for typing into it. Both makers answer the same shape,
 * so that one typing routine can drive either: it sends events to the controls and checks that the
 * text has reached the record. The components may take twice the hand-written time of the same
 * run.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import { each, record, text } from '../src/data/record';
import { create } from '../src/foundation/component';
import { settle } from '../src/foundation/reactive';
import { Form, inputsOf, Text } from '../src/components/fields';
import { race, type Figure } from './bench';

const names = Array.from({ length: 60 }, (_, index) => `LINE_${index}`);
const Sheet = record('bench sheet', each(text(), names));
type Sheet = InstanceType<typeof Sheet>;

const newSheet = () => new Sheet(Object.fromEntries(names.map((name, at) => [name, `Bearing ${at}`])));
const placeholderOf = (name: string) => `Line ${name}`;

interface Shown {
  readonly sheet: Sheet;
  readonly controls: readonly HTMLInputElement[];
  end(): void;
}

const span = (cls: string, content = '') => {
  const made = document.createElement('span');
  made.className = cls;
  made.textContent = content;
  return made;
};

/** What somebody would write for this one form: it shows the record, follows it and writes into it. */
function byHand(): Shown {
  const sheet = newSheet();
  const holder = document.createElement('div');
  holder.className = 'form';
  const controls = new Map<string, HTMLInputElement>();
  for (const name of names) {
    const field = document.createElement('label');
    field.className = 'field';
    const control = document.createElement('input');
    control.name = name;
    control.placeholder = placeholderOf(name);
    control.autocomplete = 'off';
    control.enterKeyHint = 'done';
    control.value = sheet.get(name);
    control.oninput = () => {
      sheet.set(name, control.value);
      if (field.classList.contains('wrong')) field.classList.remove('wrong');
    };
    // Leaving the field shows what the record holds, which also catches up on changes that the
    // follower skipped while the control had the focus.
    control.onblur = () => {
      control.value = sheet.get(name);
    };
    control.onkeydown = ({ key }) => {
      if (key === 'Enter') control.blur();
    };
    const box = span('box named');
    box.append(control, span('field-name', placeholderOf(name)));
    field.append(box);
    holder.append(field);
    controls.set(name, control);
  }
  const follower = {
    afterEdit(_sheet: unknown, changed: readonly string[]) {
      for (const name of changed) {
        const control = controls.get(name);
        // The control that has the focus is passed over, so that an edit of the record doesn't
        // replace the text under somebody's cursor.
        if (control && control !== document.activeElement) control.value = sheet.get(name);
      }
    },
  };
  sheet.join(follower);
  document.body.append(holder);
  const end = () => {
    sheet.leave(follower);
    holder.remove();
  };
  return { sheet, controls: [...controls.values()], end };
}

const line = inputsOf(Sheet);
/**
 * Worked out once as the module loads, so this preparation is not part of the time for opening a
 * form.
 */
const table = names.map((name) => line(Text, name as never, { placeholder: placeholderOf(name) }));

function ours(): Shown {
  const sheet = newSheet();
  const form = create(Form, { value: sheet });
  const fields = table.map(({ kind, given }) => form.add(kind as typeof Text, given));
  document.body.append(form.el);
  return {
    sheet,
    controls: fields.map((field) => field.control as HTMLInputElement),
    end: () => form.end(),
  };
}

let typed = 0;

/** One letter into each field. */
function type({ controls, sheet }: Shown) {
  // The digit runs from 0 to 9 and round again. As each timed step makes ten calls, no call writes
  // the same text as the one before it on that form, and the record has a change to take.
  const letter = String(typed++ % 10);
  for (const control of controls) {
    const event = { data: letter, bubbles: true, cancelable: true };
    // An event made by script doesn't alter the control, so the value is set by hand between the
    // two events, where a browser would change it.
    control.dispatchEvent(new InputEvent('beforeinput', event));
    control.value = `Bearing ${letter}`;
    control.dispatchEvent(new InputEvent('input', event));
    settle();
  }
  // Looks at the last of the sixty fields, so a form that ignores the events fails instead of
  // seeming fast.
  if (sheet.get('LINE_59') !== `Bearing ${letter}`) throw new Error('The record has another text');
}

function typing(make: () => Shown, rounds: number) {
  const shown = make();
  return { step: () => Array.from({ length: rounds }).forEach(() => type(shown)), end: () => shown.end() };
}

export function run(): Figure[] {
  // What race gets back is `end`, which it calls untimed, so taking the form away costs nothing
  // here. It is called apart from its object and therefore must not rely on `this`.
  const shown = race({ byHand: () => byHand().end, ours: () => ours().end }, 501);
  const [hand, form] = [typing(byHand, 10), typing(ours, 10)];
  const keys = race({ byHand: hand.step, ours: form.step }, 51);
  hand.end();
  form.end();
  // Ten rounds over sixty fields are 600 keystrokes a step: 30 ms for a step is 50 µs for each.
  const perKey = (time: number) => (time / 600) * 1000;
  return [
    { name: '60 fields by hand', value: shown.byHand, unit: ' ms' },
    { name: '60 fields', value: shown.ours, limit: shown.byHand * 2, unit: ' ms' },
    { name: 'a keystroke by hand', value: perKey(keys.byHand), unit: ' µs' },
    { name: 'a keystroke', value: perKey(keys.ours), limit: perKey(keys.byHand) * 2, unit: ' µs' },
  ];
}
