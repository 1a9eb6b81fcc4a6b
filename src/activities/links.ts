import { link } from '../foundation/router';

/** Whose activities are listed. */
export interface ActivitiesQuery {
  /** The person's own location without one. */
  readonly tqLoc?: string;
  readonly customerNo?: string;
  readonly teamId?: string;
  readonly leadId?: string;
  /** "12" general, "13" integrated; both without. */
  readonly activityClass?: readonly string[];
  /** "01" open, "02" active, "03" closed; those that aren't closed without. */
  readonly statusCodes?: readonly string[];
  /** The name of the customer or lead. */
  readonly accountName?: string;
}

const query = { activityClass: [], statusCodes: [] } as ActivitiesQuery;
const activity = {} as { readonly activity: string };

export const goToActivities = link('activities/list', query);
/** The same under its short address. */
export const goToAllActivities = link('activities', query);
export const goToActivity = link('activities/detail', activity);
/** For whom it will be. */
export const goToCreateActivity = link(
  'activities/create',
  {} as {
    readonly ACCT_TQ_LOC?: string;
    readonly TEAM_ID?: string;
    readonly ACCT?: string;
    readonly CUSTOMER_NAME?: string;
    readonly LEAD_ID?: string;
    readonly LEAD_NAME?: string;
  },
);
export const goToEditActivity = link('activities/edit', activity);
/** The page of another package on which an integrated activity is done. */
export const goToIntegration = link('activities/integration', activity);
