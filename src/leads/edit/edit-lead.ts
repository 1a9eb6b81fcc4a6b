/*
 * Edits the address, industry, expense type and interests of a lead and sends what was changed.
 * EditLead hands its lead to the form as the original, and the form passes its own value on to the
 * sections, which pair a form with a display of the same data. Save runs from the footer's button:
 * submit gives the edited record to the send step, which first catches up with the server's
 * present state and only then works out the update.
 */
import { catchUp } from '../../components/catch-up';
import { cityLine, lines } from '../../components/displays/contact';
import { FormFooter, inputsOf } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { Sections, type Section } from '../../components/sections';
import { submit } from '../../components/submit';
import {
  bindings,
  type Component,
  Container,
  define,
  Display,
  element,
  html,
  named,
} from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { BillingAddress } from '../convert/address';
import { leadDetail, leadsManagement } from '../operations';
import { Lead } from '../records/lead';
import { Manufacturers, ProductGroups } from './interests';

const input = inputsOf(Lead);

/**
 * Address and city are put into proper case; state, zip code and country are shown as they are
 * stored.
 */
class AddressDisplay extends define(Display, { type: 'leads_display_address' }) {
  override template(lead: Lead) {
    const { COMPANY_ADDRESS, COMPANY_CITY, COMPANY_STATE, COMPANY_ZIP, COMPANY_COUNTRY } = lead;
    return html`${lines(
      toProperCase(COMPANY_ADDRESS),
      cityLine(toProperCase(COMPANY_CITY), COMPANY_STATE, COMPANY_ZIP),
      COMPANY_COUNTRY,
    )}`;
  }
}

class Brands extends define(Display, { type: 'leads_display_brands' }) {
  override template(lead: Lead) {
    return lead.MFR_INTEREST_DISPLAY;
  }
}

class Products extends define(Display, { type: 'leads_display_products' }) {
  override template(lead: Lead) {
    return lead.PRODUCT_INTEREST_DISPLAY;
  }
}

/**
 * The form and the display are two views of the same lead: the record that EditForm binds to the
 * sections is what the template of the display receives.
 */
const address: Section<Lead> = {
  title: 'Address',
  form: element(BillingAddress, { label: '', txtMore: null, selCounty: null }),
  display: element(AddressDisplay),
};

const interests: readonly Section<Lead>[] = [
  { title: 'Manufacturers', form: element(Manufacturers), display: element(Brands) },
  { title: 'Product Groups', form: element(ProductGroups), display: element(Products) },
];

class EditForm extends define(input.Form, {
  type: 'leads_form_edit',
  eConfig: {
    address: element(Sections, { sections: [address] }),
    selIndustry: input(fastFind.ValidCodes, 'INDUSTRY_CD', {
      label: 'Industry',
      placeholder: 'Select Industry',
      store: 'valid_codes_industry_codes',
    }),
    selExpense: input(fastFind.ValidCodes, 'PROJECT_EXPENSE_CD', {
      label: 'Expense Type',
      placeholder: 'Select Expense Type',
      store: 'valid_codes_project_expense_codes',
    }),
    interests: element(Sections, { sections: interests }),
  },
}) {
  /**
   * The descriptions come from the lead itself, so a code such as FB can be shown as "Food &
   * Beverage" even while its code list is missing. The arrow around titleOf puts off reading it:
   * the constant is declared below this class, and reading it directly while the class is being
   * set up would throw.
   */
  static bindings = bindings<EditForm>({
    address: { record: (me) => me.getValue(), titleOf: () => titleOf },
    selIndustry: { displayValue: (me) => me.getValue().INDUSTRY_DESC },
    selExpense: { displayValue: (me) => me.getValue().PROJECT_EXPENSE_DESC },
    interests: { record: (me) => me.getValue(), titleOf: () => titleOf },
  });
}

const titleOf = ({ COMPANY_NAME }: Lead) => COMPANY_NAME;

/** Corrects where a lead is and what it is interested in. */
export class EditLead extends define(Container, {
  type: 'leads_management_edit',
  settings: {
    title: 'Edit Lead',
    scrollable: true,
    lead: null as Lead | null,
    beside: named<Component>('leads_view'),
  },
  eConfig: { form: element(EditForm), footer: element(FormFooter, { btnCancel: null }) },
}) {
  /**
   * The lead may still be null here, in which case there is no subtitle and the form gets null as
   * its original.
   */
  static bindings = bindings<EditLead>({
    subTitle: (me) => me.getLead()?.COMPANY_NAME,
    form: { original: (me) => me.getLead() },
    footer: { btnSave: (me) => ({ handler: () => me.save() }) },
  });

  save() {
    return submit<Lead>({
      form: this.getForm()!,
      check: null,
      // The order matters. An earlier save may have reached the server although its answer was
      // lost, so the lead is fetched by its id before the update data is taken from the edited
      // record. Taken earlier, the data would miss what differs from the server by now. If
      // catching up fails, the await throws and no update is sent.
      send: async (edited) => {
        await catchUp(edited, { operation: leadDetail, params: { LEAD_ID: edited.LEAD_ID } });
        return leadsManagement.updateLead(edited.getCleanUpdateData());
      },
      done: 'The lead was successfully updated',
      leave: this,
    });
  }
}
