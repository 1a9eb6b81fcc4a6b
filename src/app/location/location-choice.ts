import { type Component, create, Panel } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import type { Pages } from '../../components/pages';
import { signIn } from '../../data/session/current';
import type { RollupNode } from '../../data/session/rollup-node';
import type { LocationSelector } from './location-selector';

/** Lets staff choose their location: over the tabs on a phone, beside the page on a tablet. */
export class LocationChoice {
  #selector: LocationSelector | null = null;

  constructor(private readonly pages: Pages) {}

  get #isOpen() {
    return !!this.#selector && !this.#selector.isEnded;
  }

  /** Opens the selector, or closes it when it is open. */
  async toggle() {
    if (this.#isOpen) return this.#close();
    const { LocationSelector } = await import('./location-selector');
    if (this.#isOpen) return;
    const selector = create(LocationSelector);
    this.#selector = selector;
    selector.on('btn_cancel_tap', () => void this.#close());
    selector.on('location_selected', (_selector, node: RollupNode) => void this.#choose(node));
    return screen.isPhone ? this.pages.cover(selector, 'down') : this.#float(selector);
  }

  #float(selector: Component) {
    const panel = create(Panel, {
      edge: 'right',
      layout: 'fit',
      title: 'Locations',
      cls: 'location-container',
      destroyOnHide: true,
    });
    panel.insert(selector);
    panel.show();
  }

  async #choose(node: RollupNode) {
    if ((await signIn.location.changeUserLocation(node)).success) await this.#close();
  }

  async #close() {
    const { parent } = this.#selector ?? {};
    if (parent instanceof Panel) parent.hide();
    else await this.pages.goBackToTabs();
  }
}
