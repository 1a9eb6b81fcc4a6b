import { List } from '../../components/list/list';
import { values } from '../../components/displays/values';
import { bindings, define, html } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { mayWrite } from '../access';
import { goToCreateOpportunity, goToOpportunities, goToOpportunity } from '../links';
import { Opportunities } from '../records/opportunities';
import type { Opportunity } from '../records/opportunity';

/** At most so many letters, the last three as dots. */
export const cutTo = (length: number, text: string) =>
  text.length > length ? `${text.slice(0, length - 3)}...` : text;

export const createOpportunity = {
  text: 'Create Opportunity',
  icon: 'plus',
  when: mayWrite,
  handler: () => goToCreateOpportunity({}, { force: true }),
} as const;

/** What may be sold at a location. */
export class OpportunityList extends define(List<Opportunity>, {
  type: 'project_tracking_project_list',
  settings: {
    title: 'Sales Pipeline',
    tqLoc: '',
    store: Opportunities,
    actions: [createOpportunity],
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<OpportunityList>({
    route: () => goToOpportunities.hash(),
    trackViewConfig: (me) => ({ category: 'Projects/List', linker: [me.getTqLoc()] }),
  });

  protected override ready() {
    super.ready();
    // The location itself is no choice that "Clear Filter" takes back.
    this.follow(
      () => this.getTqLoc(),
      (TQ_LOC) => this.getStore()!.setFilterModel({ TQ_LOC }),
    );
  }

  protected override classOf() {
    return 'top';
  }

  protected override row({ PROJECT_TITLE, PROJECT_DESCRIPTION, POTENTIAL_REVENUE }: Opportunity) {
    const value = formatMoney(POTENTIAL_REVENUE, { decimals: 0 });
    return html`<span class="main"
        ><span class="name">${PROJECT_TITLE}</span><span>${cutTo(100, PROJECT_DESCRIPTION)}</span></span
      ><span class="end">${values([{ label: 'VALUE', value }])}</span>`;
  }

  protected override onListItemTap({ PROJECT_CONTROL_NO: projectNo }: Opportunity) {
    return goToOpportunity({ projectNo }, { force: true });
  }
}
