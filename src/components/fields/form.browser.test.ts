/*
 * Drives forms in a real browser and checks how inputs, the record behind them and the surrounding
 * page act together. `PlaceForm` holds a `Postal` form, and both edit one `Place`, so the tests
 * can follow a keystroke from a nested input into the record and back into `isChanged` or
 * `validate`. Where a test swaps or changes records it calls `settle()` before it reads what
 * follows from that. The tests at the end use a bare page with a footer and look at focus and
 * position.
 */
import { afterEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Container, define, element } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { number, record, text } from '../../data/record';
import { Email, FieldRow, Form, FormFooter, inputsOf, NumberField, Text } from '.';

class Place extends record('test_place', { CITY: text(), ZIP: text(), PLUS: text() }) {}

const place = inputsOf(Place);

/**
 * It has no value of its own: within `PlaceForm` its binding takes the outer form's record, so ZIP
 * and PLUS land beside CITY.
 */
class Postal extends define(place.Form, {
  type: 'test_postal',
  eConfig: {
    row: element(FieldRow),
    txtZip: place(Text, 'ZIP', { placeholder: 'Zip', errorName: 'Zip Code', required: true, flex: 3 }),
    txtPlus: place(Text, 'PLUS', { placeholder: '+4 (Opt)', inputFilter: /\d/, maxLength: 4, flex: 2 }),
  },
  eLayout: [{ name: 'row', children: ['txtZip', 'txtPlus'] }],
}) {}

class PlaceForm extends define(place.Form, {
  type: 'test_place_form',
  eConfig: {
    txtCity: place(Text, 'CITY', { label: 'City', placeholder: 'Where it stands', required: true }),
    postal: element(Postal),
  },
}) {}

const zipOf = (form: PlaceForm) => form.getPostal()!.getTxtZip()!;

test('each input writes into the record that the form shows, also from a form within it', async () => {
  const [mill, yard] = [new Place({ CITY: 'Ridgeport', ZIP: '30318' }), new Place({ CITY: 'Harrow' })];
  const form = mount(PlaceForm, { value: mill });
  await userEvent.type(page.getByRole('textbox', { name: 'Zip' }), '9');
  form.setValue(yard);
  settle();
  expect([form.getTxtCity()!.control.value, zipOf(form).control.value]).toEqual(['Harrow', '']);
  await userEvent.type(page.getByRole('textbox', { name: 'Zip' }), '1');
  // The 9 went behind "30318" in the first record, the 1 into the empty ZIP of the second; neither
  // keystroke reached the other record.
  expect([mill.ZIP, yard.ZIP]).toEqual(['303189', '1']);
});

// PLUS is modified before the person begins, so it belongs to the values remembered at the first
// click and is no change of theirs. ZIP differs from those values, but once its state is reset it
// is not modified any more and stops counting.
test('what was typed is no unsaved change once it is saved, though the rest of its record waits', async () => {
  const mill = Place.read({ CITY: 'Ridgeport' });
  mill.PLUS = '12';
  const form = mount(PlaceForm, { value: mill });
  await userEvent.type(page.getByRole('textbox', { name: 'Zip' }), '3');
  expect(form.isChanged).toBe(true);
  mill.resetFieldState('ZIP');
  expect([form.isChanged, mill.hasChanges]).toEqual([false, true]);
});

// The cursor stays in the input while the record is replaced, so no new click or focus announces
// the second one. The key press itself must make the form remember the new copy's values before
// the character arrives; otherwise `isChanged` would compare against a record that is no longer
// edited.
test('what is typed is an unsaved change also where its record came anew under the cursor', async () => {
  const form = mount(PlaceForm, { original: Place.read({ CITY: 'Ridgeport' }) });
  await userEvent.click(page.getByRole('textbox', { name: 'Zip' }));
  form.setOriginal(Place.read({ CITY: 'Harrow' }));
  settle();
  expect(form.isChanged).toBe(false);
  await userEvent.keyboard('3');
  expect(form.isChanged).toBe(true);
});

test('anything but a record of its own kind is copied into one', () => {
  const given = { CITY: 'Harrow' };
  const form = mount(PlaceForm, { value: given as never });
  form.getTxtCity()!.setValue('Mill');
  expect([form.getValue()!.get('CITY'), given.CITY]).toEqual(['Mill', 'Harrow']);
  expect(mount(PlaceForm).getValue()).toBeInstanceOf(Place);
});

test('another choice empties what belonged to the one before, unless it came with its own', () => {
  class Posted extends define(place.Form, { type: 'test_posted' }) {
    protected override ready() {
      super.ready();
      this.emptyWithout(({ CITY }) => CITY, ['ZIP', 'PLUS']);
    }
  }
  const mill = new Place({ ZIP: '30318', PLUS: '12' });
  const form = mount(Posted, { value: mill });
  const after = (...changes: object[]) => {
    // Each change settles by itself, so that an emptied CITY is seen as a step of its own.
    for (const each of changes) {
      form.getValue().setAny(each);
      settle();
    }
    return [form.getValue().ZIP, form.getValue().PLUS];
  };
  // The first choice replaces none, and coming back to Ridgeport by way of an empty CITY is the
  // same choice again, so both texts stay.
  expect(after({ CITY: 'Ridgeport' }, { CITY: '' }, { CITY: 'Ridgeport' })).toEqual(['30318', '12']);
  // ZIP changed together with CITY and stays; PLUS was still "12" from Ridgeport and is emptied.
  expect(after({ CITY: 'Harrow', ZIP: '2' })).toEqual(['2', '']);
  expect(after({ CITY: '' }, { CITY: 'Mill' })).toEqual(['', '']);
  // Another record forgets the last choice, so going from Mill to Harrow here empties nothing.
  form.setValue(new Place({ CITY: 'Harrow', ZIP: '2' }));
  expect(after({})).toEqual(['2', '']);
});

test('what was saved elsewhere may stay as it is while something else is changed', () => {
  class Person extends record('test_person', { MAIL: text(), AGE: number(), NAME: text() }) {}
  const person = inputsOf(Person);
  class Details extends define(person.Form, {
    type: 'test_person_details',
    eConfig: { numAge: person(NumberField, 'AGE', { label: 'Age', maxValue: 99 }) },
  }) {}
  class PersonForm extends define(person.Form, {
    type: 'test_person_form',
    eConfig: {
      txtMail: person(Email, 'MAIL', { label: 'Mail' }),
      details: element(Details),
      txtName: person(Text, 'NAME', { label: 'Name', required: true }),
    },
  }) {}
  // Both values break their input's rule: two addresses in one, and 100 where 99 is the most. As
  // long as they are unmodified in a stored original they are let through, also in the nested
  // form, which asks the outer one whether the record is stored. A missing NAME is named
  // regardless.
  const given = { MAIL: 'ida@mill.example; bo@mill.example', AGE: 100 };
  const form = mount(PersonForm, { original: Person.read(given) });
  expect(form.validate()).toMatchObject({ required: ['Name'], errors: [] });
  form.getValue().set({ MAIL: 'ida@mill', AGE: 101 });
  expect(form.validate().errors).toEqual(['This is not a valid e-mail address', 'Enter 99 or less']);
  // Whatever is made of it is new.
  for (const settings of [{ original: new Person(given) }, { value: Person.read(given) }])
    expect(mount(PersonForm, settings).validate().errors).toHaveLength(2);
});

test('what is missing is named once, and all of it can be locked', () => {
  const form = mount(PlaceForm);
  // "Zip Code" is the `errorName`, which goes before the placeholder; "City" comes from the label.
  expect(form.validate().required).toEqual(['City', 'Zip Code']);
  form.setReadOnly(true);
  expect(zipOf(form).control.readOnly).toBe(true);
});

// The last test makes the window lower, and the next one must not begin with that.
afterEach(() => page.viewport(400, 800));

test('the Tab key leads from what is filled in to “Save” first, though it stands behind “Cancel”', async () => {
  const edit = mount(Container);
  edit.add(Text, { placeholder: 'City' }).focus();
  const footer = edit.add(FormFooter);
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByRole('button', { name: 'Save' })).toHaveFocus();
  expect(footer.getBtnSave()!.el.offsetLeft).toBeGreaterThan(footer.getBtnCancel()!.el.offsetLeft);
});

test('with the keyboard up, the field that is typed in and the footer stay in view', async () => {
  const screen = mount(Container, { layout: 'fit', height: '100vh' });
  const edit = screen.add(Container, { scrollable: true });
  // The footer is added before the form, so its place in view can't come from being added last.
  edit.add(FormFooter);
  const form = edit.add(Form);
  const fields = Array.from({ length: 12 }, (_, at) => form.add(Text, { placeholder: `Line ${at}` }));
  // Lying within the window isn't enough: the point at half its height must hit the element
  // itself, so one that is covered by something else counts as out of view.
  const isInView = (el: Element) => {
    const { top, bottom } = el.getBoundingClientRect();
    return (
      top >= 0 && bottom <= innerHeight && el.contains(document.elementFromPoint(60, (top + bottom) / 2))
    );
  };
  const typed = fields[10]!;
  await userEvent.click(typed.control);
  expect(isInView(typed.control)).toBe(true);
  // Taking 300 pixels of height away stands for the keyboard; the page may need a moment to
  // follow, hence the polling.
  await page.viewport(400, 500);
  await expect.poll(() => isInView(typed.control)).toBe(true);
  await expect.poll(() => isInView(page.getByRole('button', { name: 'Cancel' }).element())).toBe(true);
  await userEvent.click(fields[0]!.control);
  expect(isInView(fields[0]!.control)).toBe(true);
});
