/*
 * Shows how many activities are open or active for a location, team or customer. The card gathers
 * its settings into a request, loadWhenSeen sends it, and the reply becomes the data that the
 * inner display draws. A tap opens the activity list with the same filters.
 */
import { nowhere } from '../sales/contributions';
import { TemplateDisplay } from '../components/cards/dashboard-widget';
import { loadWhenSeen } from '../components/cards/load-when-seen';
import type { AnyReply } from '../data/request/operation';
import { define, Display, element, html } from '../foundation/component';
import { pruneEmpty } from '../foundation/values';
import { goToActivities } from './links';
import { activityService } from './operations';
import { CLASS, STATUS } from './records/activity';

class Count extends define(Display, { type: 'activities_count' }) {
  static css = 'row onward';
  override template(reply: AnyReply | null) {
    // Before any reply the null itself is rendered, which leaves the number blank. A reply without
    // a total gives 0, and one with '94' gives 94.
    return html`<span>Activities - <b>${reply && (reply.TOTAL_ACTIVITIES || 0)}</b></span>`;
  }
}

/** How much there is to do for a location, team or customer; a tap leads to it. */
export class ActivityCount extends define(TemplateDisplay, {
  type: 'activities_widget_count',
  settings: {
    activityClass: Object.values(CLASS) as readonly string[],
    statusCodes: [STATUS.open, STATUS.active] as readonly string[],
    ...nowhere,
    customerNo: '',
    customerName: '',
  },
  eConfig: { display: element(Count) },
}) {
  protected override ready() {
    super.ready();
    const load = loadWhenSeen(this, {
      asked: () => {
        const [ACCT_TQ_LOC, TEAM_ID] = [this.getTqLoc(), this.getTeamId()];
        // A customer alone is not enough: without a location or team there is no request to make.
        if (!ACCT_TQ_LOC && !TEAM_ID) return null;
        return pruneEmpty({
          ACCT_TQ_LOC,
          TEAM_ID,
          CUSTOMER_NO: this.getCustomerNo(),
          ACTIVITY_CLASSF_CD: JSON.stringify(this.getActivityClass()),
          STATUS_CD: JSON.stringify(this.getStatusCodes()),
        });
      },
      ask: activityService.count,
      take: (reply) => this.setData(reply),
    });
    // Only a swipe to the right asks again.
    this.on('widget_swipe', (_me, direction) => void (direction === 'right' && load()));
    this.on('widget_tap', () => void this.#open());
  }

  /**
   * Passes on the filters of the count, so that the list matches the number on the card. Here the
   * class and status lists stay arrays, while the request above sends them as JSON text.
   */
  #open() {
    return goToActivities(
      pruneEmpty({
        tqLoc: this.getTqLoc() ?? '',
        customerNo: this.getCustomerNo(),
        teamId: this.getTeamId() ?? '',
        activityClass: this.getActivityClass(),
        statusCodes: this.getStatusCodes(),
        accountName: this.getCustomerName(),
      }),
    );
  }
}
