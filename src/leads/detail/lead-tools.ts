/*
 * Lists the tools on a lead's page, each working on the LeadDetail it is given. Some are plain
 * routes built from the lead's id and name, others create their page when asked. The last two hand
 * over to the methods of LeadDetail, which may lead through a conversion first.
 */
import { AttachmentsForm } from '../../components/attachments/attachments-form';
import type { Tool } from '../../components/tools/tools';
import { goToActivities } from '../../activities/links';
import { create } from '../../foundation/component';
import { trackEvent } from '../../foundation/analytics';
import { goToLeadContacts } from '../links';
import type { Lead } from '../records/lead';
import { LeadHistoryList } from './displays';
import type { LeadDetail } from './lead-detail';
import { isOffered } from './offers';

function attachmentsOf(lead: Lead) {
  const { LEAD_ID, COMPANY_NAME } = lead;
  const page = create(AttachmentsForm, { subTitle: COMPANY_NAME, ctlNo: LEAD_ID, entity: 'leads' });
  page.on(
    'attachment_viewed',
    (_page, { USER_FILE }) => void trackEvent('Leads/Detail/View Attachment', [LEAD_ID, USER_FILE]),
  );
  page.on('store_data_changed', (_page, files) => {
    // Keeps the number on the Attachments tool in step with the list. A store that hasn't loaded
    // yet is passed over, as its count would replace the right one.
    if (files?.hasLoaded) lead.ATTACHMENT_COUNT = files.count;
  });
  return page;
}

/** The pages about a lead, and what it can become. */
export const leadTools: readonly Tool<LeadDetail>[] = [
  {
    text: 'Contacts',
    icon: 'users',
    route: ({ lead }) => goToLeadContacts.hash({ id: lead.LEAD_ID, LEAD_NAME: lead.COMPANY_NAME }),
  },
  {
    text: 'Activities',
    icon: 'running',
    route: ({ lead }) => goToActivities.hash({ leadId: lead.LEAD_ID, accountName: lead.COMPANY_NAME }),
  },
  {
    text: 'History',
    icon: 'clock',
    page: ({ lead }) => create(LeadHistoryList, { subTitle: lead.COMPANY_NAME, store: lead.HISTORY }),
  },
  {
    text: 'Attachments',
    icon: 'paperclip',
    mark: ({ lead }) => lead.ATTACHMENT_COUNT,
    page: ({ lead }) => attachmentsOf(lead),
  },
  {
    text: 'Add Quote/Order',
    icon: 'cart-plus',
    when: ({ lead }) => isOffered('quote', lead),
    // addQuote finds its own way to the next page, so null is returned in place of one.
    page: async (page) => {
      await page.addQuote();
      return null;
    },
  },
  {
    text: 'Add Pipeline Project',
    icon: 'calendar-check',
    when: ({ lead }) => isOffered('opportunity', lead),
    page: async (page) => {
      await page.addOpportunity();
      return null;
    },
  },
];
