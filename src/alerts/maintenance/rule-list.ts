/*
 * Lists the rules of a location and lets a person open, delete or begin one. The store is narrowed
 * by the location setting, and a change of the person's place goes into that setting and not
 * straight to the store, so one path leads to the request. Opening and creating go through links,
 * deleting through the alert service, after which the row is taken out of the store.
 */
import { labelled } from '../../components/displays/labelled';
import { List } from '../../components/list/list';
import { submit } from '../../components/submit';
import { user } from '../../data/session/current';
import { placeOfPage } from '../../data/session/place-of-page';
import { bindings, define, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { goToCreateRule, goToRule, goToRules } from '../links';
import { alertService } from '../operations';
import { type RuleRow, Rules } from '../records/rules';
import { anyKind } from '../records/types';
import { isOffered } from '../rule/rule';

/** The rules that raise alerts at a location. */
export class RuleList extends define(List<RuleRow>, {
  type: 'alerts_list_configurations',
  settings: {
    title: 'Alert Maintenance',
    tqLoc: '',
    store: Rules,
    loadOnPainted: true,
  },
  eConfig: {
    pullRefresh: true,
    columnHeader: { headers: [{ text: 'Alerts', sort: 'NAME' }] },
  },
}) {
  static bindings = bindings<RuleList>({
    // The address names no location, so whoever opens it again starts at their current one.
    route: () => goToRules.hash(),
    actions: (me) => [{ text: 'Create New Alert', icon: 'plus', handler: () => me.#create() }],
    swipeActions: (me) => [
      { text: 'Delete', icon: 'trash-alt', kind: 'stop', handler: (rule) => me.#delete(rule) },
    ],
  });

  readonly #here = placeOfPage(user);

  protected override ready() {
    super.ready();
    this.follow(
      () => this.getTqLoc(),
      (TQ_LOC) => this.getStore()!.narrowTo({ TQ_LOC }),
    );
    // Without a known place this is false, the same as for a place that is no team.
    this.followChange(
      () => !!this.#here()?.isTeam,
      () => this.getStore()!.narrowTo(anyKind),
    );
    // A place without an id leaves the location as it was. Otherwise the new location reaches the
    // store through the narrowing by TQ_LOC above.
    this.followChange(
      () => this.#here()?.id,
      (place) => void (place && this.setTqLoc(place)),
    );
  }

  /**
   * The filter is dropped before the person leaves. With one for the status 'I' still in force,
   * the list could hide the rule they are about to make.
   */
  #create() {
    this.showAll();
    return goToCreateRule({ type: 'simple' }, { force: true });
  }

  /**
   * The operation takes several rules, so the one ID goes in as a list. The store is asked for
   * again once the deletion is done, and if there is none by then, nothing is removed.
   */
  #delete(rule: RuleRow) {
    return submit({
      confirm: { title: 'Delete', message: 'Are you sure you wish to delete the alert configuration?' },
      send: () => alertService.deleteRules({ IDS: [rule.ID] }),
      saved: () => this.getStore()?.removeSame(rule),
      done: 'The configuration was successfully deleted',
    });
  }

  protected override classOf() {
    return 'onward';
  }

  protected override row(rule: RuleRow) {
    return html`<span class="main"
      ><span class="name">${rule.NAME}</span
      >${isOffered(rule) ? html`<span class="amount per">${icon('users')} Shared</span>` : nothing}<span
        class="soft small"
        >${labelled('Type', rule.TYPE_DESC)}</span
      ></span
    >`;
  }

  /**
   * A row without an ID has no address to open, so a tap on it does nothing.
   */
  protected override onListItemTap({ ID }: RuleRow) {
    return ID ? goToRule({ id: String(ID) }, { force: true }) : undefined;
  }
}
