import { List } from '../../components/list/list';
import { values } from '../../components/displays/values';
import { bindings, define, html } from '../../foundation/component';
import { formatDollars } from '../../foundation/number';
import { user } from '../../data/session/current';
import { mayWrite } from '../access';
import { goToCreateOpportunity, goToOpportunities, goToOpportunity } from '../links';
import type { Found } from '../records/filters';
import { Opportunities } from '../records/opportunities';
import type { Opportunity } from '../records/opportunity';

/** At most so many letters, the last three as dots. */
export const cutTo = (length: number, text: string) =>
  text.length > length ? `${text.slice(0, length - 3)}...` : text;

/** The list from which it is made first shows what would hide the new one. */
export const createOpportunity = (showAll: () => void) =>
  ({
    text: 'Create Opportunity',
    icon: 'plus',
    when: mayWrite,
    handler: () => {
      showAll();
      return goToCreateOpportunity({}, { force: true });
    },
  }) as const;

/** What may be sold at a location. */
export class OpportunityList extends define(List<Opportunity>, {
  type: 'project_tracking_project_list',
  settings: {
    title: 'Sales Pipeline',
    tqLoc: '',
    store: Opportunities,
    loadOnPainted: true,
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<OpportunityList>({
    route: () => goToOpportunities.hash(),
    // Unless the filter asks for another one.
    params: (me) => ({ TQ_LOC: me.getTqLoc() }),
    actions: (me) => [createOpportunity(() => me.showAll())],
    trackViewConfig: (me) => ({ category: 'Projects/List', linker: [me.getTqLoc()] }),
  });

  protected override ready() {
    super.ready();
    this.follow(
      () => this.getTqLoc(),
      (place) => this.#moveTo(place),
    );
  }

  /** The account of another branch, which can't be chosen here, would leave nothing in the list. */
  #moveTo(TQ_LOC: string) {
    const store = this.getStore()!;
    const account = store.filterModel?.get('CUSTOMER_RECORD') as Found;
    const isThere = user.fetchRollupNode(TQ_LOC)?.rollupChildren.includes(account?.TQ_LOC ?? '');
    if (account?.IS_LOCAL && !isThere) store.narrowTo({ CUSTOMER_RECORD: null });
    store.narrowTo({ TQ_LOC });
  }

  protected override classOf() {
    return 'top';
  }

  protected override row({ PROJECT_TITLE, PROJECT_DESCRIPTION, POTENTIAL_REVENUE }: Opportunity) {
    const value = formatDollars(POTENTIAL_REVENUE);
    return html`<span class="main"
        ><span class="name">${PROJECT_TITLE}</span><span>${cutTo(100, PROJECT_DESCRIPTION)}</span></span
      ><span class="end">${values([{ label: 'VALUE', value }])}</span>`;
  }

  protected override onListItemTap({ PROJECT_CONTROL_NO: projectNo }: Opportunity) {
    return goToOpportunity({ projectNo }, { force: true });
  }
}
