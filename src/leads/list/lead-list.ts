import { labelled } from '../../components/displays/labelled';
import { cityLine } from '../../components/displays/contact';
import { List } from '../../components/list/list';
import { define, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { goToLead, goToLeadSales } from '../links';
import type { Lead } from '../records/lead';

const notOnMap = 'Address needs validating. Lead will not appear in map view.';

/** Everybody who has asked about the company and is looked after here. */
export class LeadList extends define(List<Lead>, {
  type: 'leads_list',
  settings: {
    title: 'List View',
    loadOnPainted: true,
    actions: [
      {
        text: 'Leads Sales Performance',
        icon: 'chart-line',
        handler: () => goToLeadSales({}, { force: true }),
      },
    ] as const,
  },
  eConfig: { pullRefresh: true },
}) {
  protected override classOf() {
    return 'top';
  }

  /** Those that waited for somebody to open them. */
  readonly #unread = new Set<string>();

  /**
   * The server takes a lead for read once it is opened: an unread one waits for whoever means to read it. Who goes back
   * from it has read it by then, and would be led there again.
   */
  protected override opensByItself({ LEAD_ID, IS_UNREAD }: Lead) {
    if (IS_UNREAD) this.#unread.add(LEAD_ID);
    return !this.#unread.has(LEAD_ID);
  }

  protected override row(lead: Lead) {
    const { COMPANY_NAME, COMPANY_ADDRESS, COMPANY_CITY, COMPANY_STATE, COMPANY_ZIP } = lead;
    const { SOURCE_TYPE, STATUS_DESC, LATITUDE, LONGITUDE } = lead;
    const isPlaced = LATITUDE !== null && LONGITUDE !== null;
    return html`<span class="main"
        ><span class="name">${COMPANY_NAME}</span><span>${COMPANY_ADDRESS}</span
        ><span>${cityLine(COMPANY_CITY, COMPANY_STATE, COMPANY_ZIP)}</span
        ><span class="small soft">${labelled('Source', SOURCE_TYPE)}</span></span
      ><span class="end small"
        >${STATUS_DESC}${
          isPlaced
            ? nothing
            : html`<br /><span class="bad" role="img" aria-label=${notOnMap} title=${notOnMap}
                  >${icon('map-marker-alt')}${icon('exclamation-circle')}</span
                >`
        }</span
      >`;
  }

  protected override onListItemTap({ LEAD_ID }: Lead) {
    return goToLead({ id: LEAD_ID }, { force: true });
  }
}
