/*
 * Shows the counts of leads at one location and the revenue from those converted, and opens the
 * list of leads from there. The location alone decides what is asked; the reply is only laid out
 * here, not added up.
 */
import { refresh } from '../../components/cards/dashboard-widget';
import { FigureCard } from '../../components/cards/figure-card';
import type { AnyReply } from '../../data/request/operation';
import { define } from '../../foundation/component';
import { nowhere } from '../../sales/contributions';
import { goToLeads } from '../links';
import { leadsManagement } from '../operations';
import { formatDollars } from '../../foundation/number';

/** How many leads wait at a location, and what came of the others. */
export class LeadsSummary extends define(FigureCard<{ readonly TQ_LOC: string }>, {
  type: 'leads_summary_widget',
  settings: { ...nowhere, widgetTitle: 'My Leads', btnAction: refresh, footerLink: 'VIEW FULL DETAILS' },
}) {
  protected get asked() {
    const TQ_LOC = this.getTqLoc();
    // Without a location there is nothing to ask with, hence null and not an empty `TQ_LOC`.
    return TQ_LOC ? { TQ_LOC } : null;
  }

  protected get ask() {
    return leadsManagement.getSummary;
  }

  protected figuresOf(reply: AnyReply) {
    // The counts are shown as they come; only the revenue is formatted.
    return [
      [
        { value: reply.MY_LEADS_CNT, label: 'My Leads' },
        { value: reply.OPEN_LEADS_CNT, label: 'Open Leads' },
        { value: reply.UNREAD_LEADS_CNT, label: 'Unread Leads' },
      ],
      [{ value: formatDollars(reply.TOTAL_REVENUE), label: 'Revenue from Converted Leads' }],
    ];
  }

  protected open() {
    return goToLeads({}, { force: true });
  }
}
