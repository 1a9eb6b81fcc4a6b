/*
 * Lets somebody pick a node from a tree of locations, with a page for each level on the way down.
 * A level tells taps by its own events: opening adds the next level to the selector's pages,
 * setting is passed on as "location_selected". A typed id ends in the same event, after the levels
 * have been laid anew around it. To change the location is left to whoever listens.
 */
import { bindings, define, element, html } from '../../foundation/component';
import { alert, Button, Footer } from '../../foundation/controls';
import { SearchBox } from '../../components/fields';
import { List } from '../../components/list/list';
import { NavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';
import { RollupNode } from '../../data/session/rollup-node';
import { Store } from '../../data/store';
import { goToLocationChoice } from '../../components/links';
import './location-selector.css';

/** The locations directly below one, or with null the topmost. */
class LocationLevel extends define(List, {
  type: 'location_level',
  settings: { node: null as RollupNode | null, route: goToLocationChoice.hash() },
  events: {} as {
    location_set: [node: RollupNode];
    location_opened: [node: RollupNode];
  },
}) {
  static bindings = bindings<LocationLevel>({
    title: (me) => me.getNode()?.name ?? 'Select a Location',
    subTitle: (me) => me.getNode()?.id,
    // Without a node the topmost locations stand in. A node that has no children gives an empty
    // list instead, since `??` passes over null and undefined only.
    store: (me) => new Store({ model: RollupNode, data: me.getNode()?.children ?? user.rollupTree }),
  });

  protected override classOf({ children }: RollupNode) {
    return children.length ? 'onward' : '';
  }

  protected override row(node: RollupNode) {
    const set = () => this.fire('location_set', node);
    return html`${
        node.hasAccess
          ? html`<button type="button" class="button" aria-label=${`Set ${node.id}`} @click=${set}>
              SET
            </button>`
          : html`<span class="closed" @click=${(event: Event) => event.stopPropagation()}></span>`
      }<span class="name">${node.display}</span>`;
  }

  /**
   * A node with children opens even where it could be set; to set it takes the button. A leaf is
   * set from its row, and without access the tap does nothing.
   */
  protected override onListItemTap(node: RollupNode) {
    if (node.children.length) this.fire('location_opened', node);
    else if (node.hasAccess) this.fire('location_set', node);
  }
}

const toUpper = (text: string) => text.toUpperCase();

/**
 * Lets staff walk down their organisation, or type a location's id. Tells the choice by "location_selected",
 * and "btn_cancel_tap" when the person wants none.
 */
export class LocationSelector extends define(NavContainer, {
  type: 'location_selector',
  settings: { route: goToLocationChoice.hash() },
  events: {} as {
    location_selected: [node: RollupNode];
    btn_cancel_tap: [];
  },
  eConfig: {
    searchBox: element(SearchBox, {
      docked: 'top',
      placeholder: 'What location are you looking for?',
      btnBarcode: null,
      btnSearch: { text: 'Set Location', kind: 'go' },
      txtSearch: { strConvert: toUpper },
    }),
    footer: element(Footer),
    btnCancel: element(Button, { text: 'Cancel' }),
  },
  eLayout: ['titlebar', 'searchBox', { name: 'footer', children: ['btnCancel'] }],
}) {
  static bindings = bindings<LocationSelector>({
    searchBox: { handler: (me) => (id) => me.#find(id) },
    btnCancel: { handler: (me) => () => me.fire('btn_cancel_tap') },
  });

  protected override ready() {
    super.ready();
    this.#showBeside(user.currentRollup);
  }

  /** Shows a location among its siblings; those above it are reached by going back. */
  #showBeside(node: RollupNode | null) {
    // `toReversed` gives a copy, which stays whole should `pages` shrink while they end.
    for (const each of this.pages.toReversed()) each.end();
    const above: RollupNode[] = [];
    // For C below B below A this gives [A, B]: the levels are the topmost, A's children, then B's
    // with C among them. Null or a topmost node leaves the topmost level alone.
    for (let each = node?.parent; each; each = each.parent) above.unshift(each);
    for (const each of [null, ...above]) void this.activate(this.#addLevel(each));
  }

  #addLevel(node: RollupNode | null) {
    const level = this.add(LocationLevel, { node });
    level.on('location_opened', (_level, opened) => void this.activate(this.#addLevel(opened), 'left'));
    level.on('location_set', (_level, set) => void this.fire('location_selected', set));
    return level;
  }

  async #find(id: string) {
    const node = user.fetchRollupNode(id);
    if (!node) return alert({ title: 'Invalid Location', message: 'That location is not valid.' });
    // The levels move first: if the selector stays open after the event, it stands where the typed
    // location is.
    this.#showBeside(node);
    this.fire('location_selected', node);
  }
}
