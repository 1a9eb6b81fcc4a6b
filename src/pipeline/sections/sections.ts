/*
 * Describes the sections of an opportunity's page as plain data: a title, the form that edits the
 * section and, for three of them, rows of label and value for reading. Each rows function takes
 * the opportunity and works out its texts anew on each call. The forms are only named here by
 * element(), and their behaviour stays in their own modules.
 */
import { typed } from '../../components/displays/contact';
import { dayText } from '../../components/displays/due';
import type { Section } from '../../components/sections';
import { element, html } from '../../foundation/component';
import { formatDollars } from '../../foundation/number';
import type { Opportunity } from '../records/opportunity';
import { GroupsForm, ManufacturersForm } from './association-forms';
import { CustomerForm } from './customer-form';
import { DetailsForm } from './details-form';
import { HeaderForm } from './header-form';

type OfOpportunity = Section<Opportunity>;
const code = (text: string) => html`<span class="code">${text}</span>`;

export const header: OfOpportunity = {
  title: 'Opportunity Header',
  form: element(HeaderForm),
  // The location can be edited in the form but has no row here.
  rows: (of) => [
    ['Title', of.PROJECT_TITLE],
    ['Description', typed(of.PROJECT_DESCRIPTION)],
  ],
};

export const customer: OfOpportunity = {
  title: 'Customer Information',
  form: element(CustomerForm),
  // The chosen name goes before the customer's stored one, in the same order as in the customer
  // form, so that both show the same name.
  rows: (of) => [
    ['Name', of.CHOSEN_NAME || of.CUSTOMER_NAME],
    ['Customer Number', code(of.CUSTOMER_NUMBER)],
    ['Address', of.CUSTOMER_ADDRESS],
  ],
};

export const details: OfOpportunity = {
  title: 'Opportunity Detail',
  form: element(DetailsForm),
  // Coded fields are shown by their descriptions, which the details form keeps in step with the
  // codes. An estimated date without a text reads 'No Date', so the row isn't left blank.
  rows: (of) => [
    ['Opportunity Control Number', code(of.PROJECT_CONTROL_NO)],
    ['Notebook', typed(of.NOTEBOOK)],
    ['Industry', of.INDUSTRY_DESC],
    ['Confidence Level', of.CONFIDENCE_LEVEL_DESC],
    ['Potential Revenue', html`<b>${formatDollars(of.POTENTIAL_REVENUE)}</b>`],
    ['Calculations', of.CALCULATION],
    ['Estimated Start', dayText(of.ESTIMATED_START) || 'No Date'],
    ['Estimated Finish', dayText(of.ESTIMATED_FINISH) || 'No Date'],
    ['Roadblocks', typed(of.ROADBLOCK)],
    ['Customer Owner', of.CUSTOMER_OWNER],
    ['Torvek Industries Owner', of.TQ_OWNER],
    ['Expense Type', of.PROJECT_EXPENSE_TYPE_DESC],
    ['Recurrence', of.RECURRENCE_TYPE_DESC],
  ],
};

/**
 * Without rows, this section and the next offer their form alone.
 */
export const groups: OfOpportunity = { title: 'Product Groups', form: element(GroupsForm) };
export const manufacturers: OfOpportunity = { title: 'Manufacturers', form: element(ManufacturersForm) };
