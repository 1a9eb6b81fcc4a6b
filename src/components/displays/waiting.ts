import { define, Display, html } from '../../foundation/component';
import { couldNotLoad } from './failure';

/**
 * Stands where something will come, and shows so once that takes noticeably long. With `load`, which answers whether
 * it has come, it asks for that itself, and says `what` didn't come where people can ask again.
 */
export class Waiting extends define(Display, {
  type: 'display_waiting',
  settings: { what: '', load: null as (() => Promise<boolean>) | null, hasFailed: false },
}) {
  static css = 'waiting load-mask';

  protected override ready() {
    super.ready();
    void this.#ask();
  }

  /** Something else is wanted now. */
  updateLoad() {
    if (this.isConfigured) void this.#ask();
  }

  async #ask() {
    const load = this.getLoad();
    if (!load) return;
    this.setHasFailed(false);
    const hasCome = await load();
    if (load === this.getLoad()) this.setHasFailed(!hasCome);
  }

  override template() {
    if (this.getHasFailed()) return couldNotLoad(this.getWhat(), () => this.#ask());
    return html`<span class="turning"></span>Loading...`;
  }
}
