import { user } from '../data/session/current';
import { bindings, define, element } from '../foundation/component';
import { TabPanel } from '../foundation/controls';
import { screen } from '../foundation/screen';
import { planLinks } from './links';
import { EmployeeActivityList } from './lists/activity-lists';
import { CallPlanList, SalesPlanList } from './lists/customer-lists';
import { ActivityMap } from './lists/activity-map';
import { PlanActivities } from './records/stores';

const isStaff = () => user.isUldaUser;

/** The action button serves the list that is seen, which offers to filter and sort it. */
abstract class Breakdown extends define(TabPanel, {
  type: 'plans_container_breakdown',
  settings: { bar: 'top' as const },
}) {
  static bindings = bindings<Breakdown>({ showAction: (me) => !!me.activeItem?.getShowAction() });

  protected override ready() {
    super.ready();
    this.on('btn_action_tap', () => void this.activeItem?.fire('btn_action_tap'));
  }
}

/** What the person has planned to do, and for whom; list and map show the same activities. */
export class CallPlansBreakdown extends define(Breakdown, {
  type: 'call_plans_container_breakdown',
  settings: { title: 'My Call Plans', route: planLinks.callPlans.breakdown.hash() },
  eConfig: {
    activities: element(EmployeeActivityList),
    customers: element(CallPlanList),
    map: element(ActivityMap, { title: 'Map View' }),
  },
}) {
  static bindings = bindings<CallPlansBreakdown>({
    activities: {
      store: (me) => me.#activities,
      // The map shows the same activities while nobody sees the list.
      backgroundLoad: (me) => screen.isWide || me.activeItem === me.getMap(),
    },
    customers: { when: isStaff },
    map: {
      store: (me) => me.#activities,
      // Where there is room, the map stands beside whatever is seen.
      docked: () => (screen.isWide ? 'right' : null),
      width: () => (screen.isWide ? '60%' : null),
    },
  });

  readonly #activities = this.keep(new PlanActivities({ params: { CREATED_BY: '1' } }));

  protected override ready() {
    super.ready();
    // The server answers with those of the person's location, unasked.
    this.followChange(
      () => user.currentRollup?.id,
      (here) => here && void this.#activities.renew(),
    );
  }
}

export class SalesPlansBreakdown extends define(Breakdown, {
  type: 'sales_plans_container_breakdown',
  settings: { title: 'My Sales Plans', route: planLinks.salesPlans.breakdown.hash() },
  eConfig: { customers: element(SalesPlanList) },
}) {
  static bindings = bindings<SalesPlansBreakdown>({ customers: { when: isStaff } });
}
