/*
 * Puts together the page on which staff begin: two cards of figures, the cards that other packages
 * contribute, and the announcements. It loads nothing itself; its bindings hand down the current
 * location and the page that stands beside the cards. The contributed cards get a place made of
 * location, role and team instead of a `subject`.
 */
import { user } from '../data/session/current';
import { Parts } from '../components/contributions';
import { bindings, type Component, Container, define, element } from '../foundation/component';
import { Announcements } from './announcements/announcements';
import { SalesInsightSummary } from './cards/insight-card';
import { SalesPerformanceSummary } from './cards/performance-card';
import { dashboardCards, type DashboardPlace } from './contributions';
import { performanceRights } from './operations';

/**
 * This is a function so that the location is read when the binding is evaluated, not once when the
 * module loads.
 */
const subject = () => ({ TQ_LOC: user.currentRollup?.id });

/** With what staff begin their day: how their location does, and what waits for them. */
export class SalesDashboard extends define(Container, {
  type: 'sales_dashboard',
  settings: {
    title: 'Sales Dashboard',
    scrollable: true,
    /** The page beside the cards. */
    shown: null as Component | null,
    /** There is room beside the cards, where nothing stands yet. */
    openFirst: false,
  },
  eConfig: {
    salesPerformanceSummary: element(SalesPerformanceSummary, { widgetTitle: 'Performance Dashboard' }),
    salesInsightSummary: element(SalesInsightSummary),
    cards: element(Parts, { of: dashboardCards }),
    announcements: element(Announcements),
  },
}) {
  static css = 'cards';
  static bindings = bindings<SalesDashboard>({
    salesPerformanceSummary: {
      when: () => user.hasAccess(performanceRights),
      subject,
      shown: (me) => me.getShown(),
      openFirst: (me) => me.getOpenFirst(),
    },
    salesInsightSummary: { subject, shown: (me) => me.getShown() },
    cards: {
      // Missing values become null here, as `DashboardPlace` has no undefined.
      given: (): DashboardPlace => ({
        tqLoc: user.currentRollup?.id ?? null,
        userRole: user.currentRole,
        teamId: user.rollupInfo.TEAM_ID ?? null,
      }),
    },
    announcements: { shown: (me) => me.getShown() },
  });
}
