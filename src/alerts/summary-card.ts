/*
 * Shows the number of unread alerts for a location on a dashboard card, and opens the alerts from
 * there. The base card takes the request's parameters, the operation and the figures from the
 * members overridden here.
 */
import { refresh } from '../components/cards/dashboard-widget';
import { FigureCard } from '../components/cards/figure-card';
import type { AnyReply } from '../data/request/operation';
import { define } from '../foundation/component';
import { formatCount } from '../foundation/number';
import { nowhere } from '../sales/contributions';
import { goToAlerts } from './links';
import { alertService } from './operations';

/** How many alerts of the location wait to be read. */
export class AlertSummary extends define(FigureCard<{ readonly TQ_LOC: string }>, {
  type: 'alerts_widget_summary',
  settings: { ...nowhere, widgetTitle: 'My Alerts', footerLink: 'VIEW FULL DETAILS', btnAction: refresh },
}) {
  protected get asked() {
    const TQ_LOC = this.getTqLoc();
    // An empty location gives null instead of parameters, as there is nothing to ask about.
    return TQ_LOC ? { TQ_LOC } : null;
  }

  protected get ask() {
    return alertService.summary;
  }

  protected figuresOf({ COUNTS }: AnyReply) {
    // A reply without COUNTS or UNREAD counts as 0, so the card still has a figure.
    return [[{ value: formatCount(COUNTS?.UNREAD ?? 0), label: 'UNREAD' }]];
  }

  protected open() {
    return goToAlerts({}, { force: true });
  }
}
