/*
 * Draws what a lead's page shows: where the lead is and how to reach its contact, the table of
 * facts, and the history. The header and the facts share a base with a lead setting and read the
 * record's fields directly in their templates. The history is a list instead and draws one row for
 * each record of its store. Missing values are turned into words or blanks here, so the record
 * itself stays as it was loaded.
 */
import { cityLine, dialled, lines, mailAddress, typed } from '../../components/displays/contact';
import { facts, section, labelled } from '../../components/displays/labelled';
import { reach } from '../../components/displays/reach';
import { showOnMap } from '../../components/directions';
import { List } from '../../components/list/list';
import { device } from '../../device/device';
import { define, Display, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { toProperCase } from '../../foundation/text';
import type { Lead, LeadHistory } from '../records/lead';

/**
 * The lead starts as null, yet both templates below take it for granted. LeadDetail therefore
 * shows them only once its lead has an id.
 */
const LeadDisplay = define(Display, { type: 'leads_display', settings: { lead: null as Lead | null } });

/**
 * Gives back a handler, so the address is built with the template but opened only on a tap.
 */
const open = (address: string) => () => void device.browser.open(address, { isSystem: true });

/** Where the lead is, and how its contact is reached. */
export class LeadHeader extends define(LeadDisplay, { type: 'leads_display_header' }) {
  override template() {
    const lead = this.getLead()!;
    const { COMPANY_NAME, COMPANY_ADDRESS, COMPANY_CITY, COMPANY_STATE, COMPANY_ZIP } = lead;
    const email = lead.CONTACT_EMAIL.toLowerCase();
    // Outside the native app this is false, which drops both Call and Text from the buttons below.
    // A lead without a number that can be dialled loses them the same way.
    const phone = device.isNative && dialled(lead.CONTACT_PHONE);
    // Name and street form one part, with a blank between them, and the commas come in when the
    // map is opened. The map gets the words as they are stored, not in proper case.
    const address = [`${COMPANY_NAME} ${COMPANY_ADDRESS}`, COMPANY_CITY, COMPANY_STATE, COMPANY_ZIP];
    return html`${reach(
      html`${lines(
        html`<b>${COMPANY_NAME}</b>`,
        toProperCase(COMPANY_ADDRESS),
        cityLine(toProperCase(COMPANY_CITY), COMPANY_STATE, COMPANY_ZIP),
      )}`,
      [{ text: 'Map', icon: 'map-marker-alt', handler: () => showOnMap(address.join(',')) }],
    )}
    ${reach(
      html`<div class="soft small">Contact</div>
        ${lead.CONTACT_NAME || 'None'}`,
      [
        !!email && { text: 'Email', icon: 'envelope', handler: open(mailAddress(email)) },
        !!phone && { text: 'Call', icon: 'phone', handler: open(`tel:${phone}`) },
        !!phone && { text: 'Text', icon: 'comment-alt', handler: open(`sms:${phone}`) },
      ],
    )}`;
  }
}

const none = html`<span class="soft">None</span>`;

/** What is known of it. */
export class LeadFacts extends define(LeadDisplay, { type: 'leads_display_facts' }) {
  override template() {
    const lead = this.getLead()!;
    // The reason for closing is shown only while STATUS_CD is 'CL'; in any other state the
    // expression below is false and adds no line.
    const { STATUS_CD, STATUS_DESC, CLOSE_REASON_DESC, CREATION_TMSTMP, COMMENTS } = lead;
    const { INDUSTRY_DESC, INDUSTRY_DIRTY_TEXT } = lead;
    // Kept as a list so that its length can tell whether either text is there; with neither, the
    // row says None.
    const industry = lines(INDUSTRY_DESC, INDUSTRY_DIRTY_TEXT);
    return section(
      'Details',
      facts([
        ['Status', html`${lines(STATUS_DESC, STATUS_CD === 'CL' && CLOSE_REASON_DESC)}`],
        ['Source', lead.SOURCE_TYPE || none],
        ['Source Name', lead.SOURCE_NAME || none],
        ['Source Email', lead.SOURCE_EMAIL || none],
        ['Date', CREATION_TMSTMP ? writeDate(CREATION_TMSTMP, dateFormats.dateTime) : ''],
        ['Qualified?', lead.IS_QUALIFIED ? 'Yes' : 'No'],
        ['Brand Interest', lead.MFR_INTEREST_DISPLAY || none],
        ['Product Category Interest', lead.PRODUCT_INTEREST_DISPLAY || none],
        ['Services Opportunity', lead.SERVICE_OPPORTUNITY || none],
        ['Industry', industry.length ? html`${industry}` : none],
        ['Expense Type', lead.PROJECT_EXPENSE_DESC || none],
        ['Comments', COMMENTS ? typed(COMMENTS) : null],
      ]),
    );
  }
}

/** What has happened to a lead, the latest first. */
export class LeadHistoryList extends define(List<LeadHistory>, {
  type: 'leads_list_history',
  settings: { title: 'Lead History', emptyText: 'No History', disableTap: true },
}) {
  protected override classOf() {
    return 'top';
  }

  protected override row({ DESCRIPTION, LAST_UPD_BY_ID, LAST_UPD_TMSTMP }: LeadHistory) {
    // The tags are broken inside their brackets so that no white space comes between the spans. A
    // row without a time still gets its end span, only empty.
    return html`<span class="main"
        ><span class="name">${DESCRIPTION}</span
        ><span class="small soft">${labelled('By', toProperCase(LAST_UPD_BY_ID))}</span></span
      ><span class="end small soft"
        >${LAST_UPD_TMSTMP ? writeDate(LAST_UPD_TMSTMP, dateFormats.dateLong) : ''}</span
      >`;
  }
}
