import { Contributions, type Part } from '../components/contributions';

/** For whom a card shows its figures; it loads again when that changes, and when it is seen again. */
export type DashboardPlace = {
  readonly tqLoc: string | null;
  /** The role in which the person acts at the location. */
  readonly userRole: string | null;
  readonly teamId: string | null;
};

/** With these settings each of the cards begins. */
export const nowhere: DashboardPlace = { tqLoc: null, userRole: null, teamId: null };

/**
 * Cards of other packages on the Home tab of staff, between the figures and the announcements: sales plans 30, call
 * plans 40, pipeline 50, leads 60, alerts 70, activities 80.
 */
export const dashboardCards = new Contributions<Part<Partial<DashboardPlace>>>();
