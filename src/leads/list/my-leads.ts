import { MasterNavContainer } from '../../components/navigation';
import { bindings, type Component, define, element } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { goToLeads } from '../links';
import type { Lead } from '../records/lead';
import { followDistance } from '../records/follow-distance';
import { Leads, placeOf } from '../records/leads';
import { LeadList } from './lead-list';
import { LeadMap } from './lead-map';

/** The leads of a location. List and map show the same ones, and the list's actions serve both. */
export class MyLeads extends define(TabPanel, {
  type: 'my_leads',
  settings: {
    title: 'My Leads',
    route: goToLeads.hash(),
    bar: 'top' as const,
    tqLoc: '',
    openFirst: false,
    marked: null as ((lead: Lead) => boolean) | null,
  },
  eConfig: { list: element(LeadList), map: element(LeadMap) },
}) {
  static bindings = bindings<MyLeads>({
    showAction: (me) => !!me.getList()?.getShowAction(),
    list: {
      store: (me) => me.#leads,
      params: (me) => placeOf(me.getTqLoc()),
      openFirst: (me) => me.getOpenFirst(),
      marked: (me) => me.getMarked(),
      // The map shows the same leads while nobody sees the list.
      backgroundLoad: (me) => me.activeItem === me.getMap(),
    },
    map: { store: (me) => me.#leads },
  });

  readonly #leads = this.keep(new Leads());

  protected override ready() {
    super.ready();
    this.on('btn_action_tap', () => void this.getList()?.fire('btn_action_tap'));
    this.keep(followDistance(this.#leads));
  }
}

/** The list beside the page of a lead, whose action button serves both; null where the page covers the list. */
export function listBeside(page: Component): LeadList | null {
  const master = screen.isWide ? page.up(MasterNavContainer)?.getMaster() : null;
  return master instanceof MyLeads ? master.getList() : null;
}
