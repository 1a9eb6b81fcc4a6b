/*
 * Builds the list of specimens that show the form fields in their various states, exported as the
 * default array. Most entries go through input, which wraps specimen so that a field in its wrong
 * state has been validated by the time it is handed back. A few entries are plain objects instead:
 * the footer gives a function returning its component, while the open select and the whole form
 * give a screen function that appends to document.body itself and returns nothing.
 */
import { Container, create, type Component } from '../../foundation/component';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import {
  FieldRow,
  Form,
  Phone,
  Input,
  Checkbox,
  NumberField,
  PencilText,
  Radio,
  RadioButton,
  DualSliderWithInputs,
  FormFooter,
  SearchBox,
  ValueRange,
  Select,
  Text,
  TextArea,
} from '.';

/** What is wrong shows once it has been looked for. */
function input<T extends Component>(...args: Parameters<typeof specimen<T>>): Specimen {
  // The empty default lets wrong be read below even when specimen returns no states.
  const { states = {}, ...more } = specimen(...args);
  const { wrong } = states;
  if (!wrong) return { ...more, states };
  // Wrapping keeps construction lazy: nothing is built or validated until the state is asked for,
  // and the component returned is the same one that was validated.
  const validated = () => {
    const made = wrong();
    // The check also narrows the type, since validate is called on Input only; any other component
    // is returned as it was built.
    if (made instanceof Input) made.validate();
    return made;
  };
  // The order of the spread matters: validated must follow the copied states to replace the plain
  // wrong, while disabled, empty and the rest keep their own functions.
  return { ...more, states: { ...states, wrong: validated } };
}

/**
 * Required yet empty, so validation has something to report. Shared by both text entries; the
 * number, select and radio entries spell out null as their missing value instead.
 */
const wrong = { value: '', required: true };
const states = [
  { text: 'Georgia', value: 'GA' },
  { text: 'Iowa', value: 'IA' },
];
/**
 * The values are real booleans, so false means No is chosen, as in the form's freight question,
 * and null is what stands for unanswered.
 */
const yesNo = [
  { text: 'Yes', value: true },
  { text: 'No', value: false },
];

/** As on a page, with the keyboard's field in the middle. */
function showForm() {
  const page = create(Container, { layout: 'fit', height: '100vh' });
  const body = page.add(Container, { scrollable: true });
  body.add(FormFooter);
  const form = body.add(Form);
  form.add(Text, { placeholder: 'Contact Name', value: 'Ida Marlowe' });
  // This form does not pass through input, so the empty required field is validated by hand here
  // to show its error.
  form.add(Text, { placeholder: 'Company Name', required: true }).validate();
  form.add(Select, { placeholder: 'Select State', value: 'GA', options: states });
  const row = form.add(FieldRow);
  row.add(Phone, { placeholder: 'Phone', value: '5551234567', flex: 3 });
  row.add(Text, { placeholder: 'Ext.', flex: 2 });
  form.add(Text, { placeholder: 'Item #', value: '00471182', barcode: true });
  form.add(Radio, {
    label: 'Do you want to use a freight account?',
    options: yesNo,
    across: true,
    value: false,
  });
  form.add(Radio, {
    label: 'Priority',
    options: [
      { text: 'General', value: 'G' },
      { text: 'Expedite', value: 'E' },
      { text: 'Specific', value: 'S' },
    ],
    value: 'E',
  });
  form.add(Checkbox, { label: 'Create an account and save my info for future visits' });
  form.add(TextArea, { placeholder: 'Additional Shipping Instructions' });
  // The page joins the document last, once the whole tree has been built.
  document.body.append(page.el);
}

/**
 * States list just the options that differ from the base ones: the long number gives 1250000 and
 * leaves out unitLabel.
 */
export default [
  specimen('Text that is read', PencilText, { placeholder: 'Comment', value: 'Gate 4' }),
  input(
    'Text',
    Text,
    { placeholder: 'City', value: 'Ridgeport' },
    {
      disabled: { disabled: true },
      wrong,
      busy: { busy: true },
      empty: { value: '' },
      long: { value: 'Larkfield Paper and Packaging Company of Ridgeport' },
    },
  ),
  input(
    'Text with a label',
    Text,
    { label: 'Extended Description:', value: 'Bearing, drive end', clearable: true },
    { disabled: { disabled: true }, wrong, empty: { value: '' } },
  ),
  input(
    'Number',
    NumberField,
    { value: 12, unitLabel: 'each' },
    { disabled: { disabled: true }, wrong: { value: null, required: true }, long: { value: 1250000 } },
  ),
  input(
    'Text area',
    TextArea,
    { placeholder: 'Comments', value: 'Deliver to gate 2' },
    { empty: { value: '' } },
  ),
  input(
    'Select',
    Select,
    { placeholder: 'Select State', value: 'GA', options: states },
    {
      disabled: { disabled: true },
      wrong: { value: null, required: true },
      busy: { busy: true, value: null },
      empty: { value: null },
    },
  ),
  input(
    'Check box',
    Checkbox,
    { label: 'In Stock Only', value: true },
    { disabled: { disabled: true }, empty: { value: false } },
  ),
  input(
    'Radio',
    Radio,
    { options: yesNo, across: true, value: true },
    { disabled: { disabled: true }, wrong: { value: null, required: true, errorName: 'X' } },
  ),
  specimen(
    'Radio buttons',
    RadioButton,
    { label: 'Partial Shipments', radioGroup: 'ship' },
    { disabled: { disabled: true } },
  ),
  specimen('Value range', ValueRange, { value: { from: 'A-12', to: 'C-04' } }, {}, true),
  specimen(
    'Two-thumb slider',
    DualSliderWithInputs,
    { label: 'Total Sales', maxValue: 100_000_000, lowValue: 25_000_000 },
    { disabled: { disabled: true } },
    true,
  ),
  specimen(
    'Search box',
    SearchBox,
    { value: '6205-2RS' },
    { busy: { collapsible: false }, empty: { value: '' } },
  ),
  { title: 'Footer', isWide: true, states: { rest: () => create(FormFooter) } },
  {
    title: 'Select, open',
    screen: () => {
      const select = create(Select, { placeholder: 'Select State', value: 'GA', options: states });
      // Attached before open is called, so the list opens from an element already in the document.
      document.body.append(select.el);
      select.open();
    },
  },
  { title: 'Form', screen: showForm },
];
