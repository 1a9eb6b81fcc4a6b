/*
 * Tries sections in their list, on a page of their own and as steps of a wizard, with two small
 * forms over one kind of record. List and page edit a copy that the record gets with Done, while
 * the steps write into the wizard's record directly. Notices are recorded anew for each test, so a
 * refusal is read from them and there is no dialog to close.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { record, storeOf, text } from '../../data/record';
import { recordedNotices } from '../../data/request/testing';
import { bindings, Container, define, element } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { inputsOf, Text } from '../fields';
import { MasterNavContainer, Wizard } from '../navigation';
import { pages, setPages } from '../pages';
import { SectionPage, Sections, SectionStep, step, type Section } from '.';

const Part = record('test_part', { NAME: text() });
class Machine extends record('test_sectioned', {
  NAME: text(),
  PLACE: text(),
  PARTS: storeOf(() => ({ model: Part })),
}) {}
const machine = inputsOf(Machine);

class NameForm extends define(machine.Form, {
  type: 'test_section_name',
  eConfig: { txtName: machine(Text, 'NAME', { label: 'Name', required: true }) },
}) {}
class PlaceForm extends define(machine.Form, {
  type: 'test_section_place',
  eConfig: { txtPlace: machine(Text, 'PLACE', { label: 'Place' }) },
}) {}

const name: Section<Machine> = {
  title: 'Machine',
  form: element(NameForm),
  rows: ({ NAME }) => [['Name', NAME]],
};
const place: Section<Machine> = {
  title: 'Where it is',
  form: element(PlaceForm),
  rows: ({ PLACE }) => [['Place', PLACE]],
};

class View extends define(MasterNavContainer, {
  type: 'test_sections_view',
  eConfig: { master: element(Container, { title: 'Machines' }) },
}) {}

let notices: ReturnType<typeof recordedNotices>;
beforeEach(() => {
  notices = recordedNotices();
});

const input = (label: string) => page.getByRole('textbox', { name: label });
const button = (text: string) => page.getByRole('button', { name: text, exact: true });

test('a section is edited on a copy beside the others, which wait for it', async () => {
  await page.viewport(1024, 768);
  const view = mount(View);
  // The page that a section opens goes into this view instead of a tab. What is added may be a
  // promise, so it is awaited first.
  setPages({ ...pages, addItemToTab: async (added) => void (await view.addItem((await added)!)) });
  const edited = Machine.read({ NAME: 'Dryer', PLACE: 'Hall 2', PARTS: [{ NAME: 'Felt roll' }] });
  const sections = view.getMaster() as Container;
  const shown = sections.add(Sections, {
    record: edited,
    sections: [name, place],
    titleOf: ({ NAME }: Machine) => NAME,
  });
  const edit = () => page.getByRole('button', { name: 'EDIT' });
  await userEvent.click(edit().first());
  await userEvent.fill(input('Name'), '');
  expect(edit().elements()).toHaveLength(0);
  expect(shown.edited).toBe(name);
  await userEvent.click(button('Done'));
  expect(notices.shown.at(-1)).toContain('Required Fields');
  await userEvent.fill(input('Name'), 'Dryer 2');
  // The page edits a copy: the title follows the new name while the record keeps the old one until
  // Done.
  expect(edited.NAME).toBe('Dryer');
  await expect.poll(() => view.getTitle()).toBe('Dryer 2');

  await userEvent.click(button('Done'));
  await expect.poll(() => edit().elements()).toHaveLength(2);
  // modified holds the values from before, so NAME reads Dryer. PLACE and PARTS were on the page's
  // copy too and must not count as changed.
  expect(Object.fromEntries(edited.modified)).toEqual({ NAME: 'Dryer' });

  await userEvent.click(edit().nth(1));
  await userEvent.fill(input('Place'), 'Hall 3');
  await view.goBack({ animate: false });
  // Whatever is still outstanding has to run first, or a late write into the record would go
  // unseen.
  settle();
  expect(edited.PLACE).toBe('Hall 2');
});

test('a form is only read where its page or the form itself says so', async () => {
  class FixedForm extends define(NameForm, { type: 'test_section_fixed' }) {
    /**
     * The form decides from its own record here, apart from what the page tells it. Either is
     * enough to lock it.
     */
    static bindings = bindings<FixedForm>({ readOnly: (me) => me.getValue().PLACE === 'Museum' });
  }
  const isReadOnly = async (PLACE: string, readOnly = false) => {
    const record = Machine.read({ NAME: 'Press', PLACE });
    const shown = mount(SectionPage, { section: name, record, form: element(FixedForm), readOnly });
    const found = input('Name').element() as HTMLInputElement;
    // readOnly depends on the record, so it is read once Press has arrived in the input.
    await expect.poll(() => found.value).toBe('Press');
    const { readOnly: isFixed } = found;
    // Left standing, this page would give the next call two inputs called Name.
    shown.end();
    return isFixed;
  };
  expect(await isReadOnly('Museum')).toBe(true);
  expect(await isReadOnly('Hall 2')).toBe(false);
  expect(await isReadOnly('Hall 2', true)).toBe(true);
});

test('the same forms write into the record of a wizard', async () => {
  // Both steps get this one record, so the second adds to what the first has written.
  const made = new Machine();
  const wizard = mount(Wizard);
  wizard.add(SectionStep, { ...step(name), record: made });
  wizard.add(SectionStep, { ...step(place, 'Save'), record: made });
  await userEvent.click(button('Done'));
  expect(notices.shown.at(-1)).toBe('Required Fields: Name');
  await userEvent.fill(input('Name'), 'Press');
  await userEvent.click(button('Done'));
  await userEvent.fill(input('Place'), 'Hall 1');
  expect(made.getData()).toMatchObject({ NAME: 'Press', PLACE: 'Hall 1' });
});

test('nobody ends a wizard by tapping on where the steps before had their buttons', async () => {
  const record = new Machine({ NAME: 'Press' });
  const wizard = mount(Wizard);
  for (const text of ['Next', 'Next', 'Save']) wizard.add(SectionStep, { ...step(place, text), record });
  let ends = 0;
  wizard.on('end_of_wizard', () => void ends++);
  const tapOn = async () => {
    const { el } = (wizard.activeItem as SectionStep).getBtnContinue()!;
    // The same point each time, as if the finger stayed where Next was; detail 1 makes it a single
    // tap and not part of a double one.
    el.dispatchEvent(new PointerEvent('click', { clientX: 200, clientY: 380, detail: 1 }));
    await new Promise((done) => setTimeout(done, 400));
  };
  // Two taps are enough to reach the last step. Those left over fall on Save, 400 ms apart and at
  // the same point, and must not end the wizard.
  for (let taps = 0; taps < 4; taps++) await tapOn();
  expect([wizard.activeIndex, ends]).toEqual([2, 0]);
  // With the 400 ms in tapOn this makes 750 since the last tap, after which the same tap counts
  // and ends the wizard.
  await new Promise((done) => setTimeout(done, 350));
  await tapOn();
  expect(ends).toBe(1);
});
