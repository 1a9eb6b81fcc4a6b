/*
 * Gathers examples of panels, and of fields and lists, for a sheet that displays them. An entry
 * either comes from specimen, with a component and its settings, or has a screen function that
 * creates its component when it is called. The records and stores above the list are made once, on
 * import, and outlive a single showing.
 */
import { record, text } from '../../data/record';
import { Store } from '../../data/store';
import { create, define, Display, element, html } from '../../foundation/component';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { inputsOf, Phone, Rating, Text, YesNo } from '../fields';
import { ComponentList, ListItem } from '../list/component-list';
import { ActionPanel } from './action-panel';
import { EditableContainer } from './editable-container';
import { HelpCenter } from './help-center';
import { ModelInput } from './model-input';

const Choice = record('sheet_choice', {
  name: text({ isFilter: true, inputConfig: element(Text, { placeholder: 'Customer Name' }) }),
  open: text({ isFilter: true, inputConfig: element(YesNo, { label: 'Open Orders Only' }) }),
});
const Contact = record('sheet_contact', { name: text(), phone: text() });
const contact = inputsOf(Contact);

class ContactForm extends define(contact.Form, {
  type: 'sheet_contact_form',
  eConfig: {
    txtName: contact(Text, 'name', { placeholder: 'Name' }),
    txtPhone: contact(Phone, 'phone', { placeholder: 'Phone' }),
  },
}) {}
class ContactItem extends define(ListItem, {
  type: 'sheet_contact_item',
  eConfig: { form: element(ContactForm) },
}) {}

class Lines extends define(Display, { type: 'sheet_lines' }) {
  override template(lines: readonly string[]) {
    return html`${lines.map((line) => html`<div>${line}</div>`)}`;
  }
}

/**
 * The store of the actions panel and the filter options get this one instance, so both start from
 * the same choices. Sorting has a record of its own.
 */
const filterModel = new Choice();
const store = new Store({ model: Contact, filterModel, sortModel: new Choice() });
/**
 * The empty second contact shows the form with nothing but its placeholders.
 */
const contacts = new Store({ model: Contact, data: [{ name: 'Ida Marlowe', phone: '5550140031' }, {}] });
const actions = [
  { text: 'Attachments', icon: 'paperclip', handler: () => {} },
  { text: 'View Customer details', icon: 'address-card', handler: () => {} },
] as const;
const topics = [
  {
    title: 'Orders',
    description: 'What customers have ordered in the period, without what was returned since.',
  },
  { title: 'GP%', description: 'Gross profit as a share of sales.' },
];

/**
 * The object after the settings names a further state with the settings that differ there: the
 * rating shows 3, and null as empty.
 */
export default [
  specimen(
    'Section with a button',
    EditableContainer,
    {
      title: 'Shipping Address',
      data: ['Larkfield Paper Co', '1180 Foundry Road'],
      display: element(Lines),
      width: '100%',
    },
    { disabled: { readOnly: true } },
    true,
  ),
  specimen(
    'Records as forms',
    ComponentList,
    { store: contacts, item: element(ContactItem), width: '100%' },
    { disabled: { readOnly: true } },
    true,
  ),
  specimen('Rating', Rating, { label: 'How was it?', value: 3 }, { empty: { value: null } }, true),
  { title: 'Actions', screen: () => create(ActionPanel, { actions, store, open: true }) },
  {
    title: 'Filter options',
    screen: () => create(ModelInput, { title: 'Filter Options', model: filterModel, open: true }),
  },
  {
    title: 'Help',
    screen: () => {
      const list = create(HelpCenter, { topics });
      // The other screens open themselves with open: true. This one is stretched over the window
      // and put into the body by hand.
      list.el.style.cssText = 'position: fixed; inset: 0';
      document.body.append(list.el);
    },
  },
] satisfies Specimen[];
