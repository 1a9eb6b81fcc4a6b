import { define, Display, html } from '../../foundation/component';
import { onceOnline } from '../../data/connection';
import { couldNotLoad } from './failure';

/**
 * Stands where something will come, and shows so once that takes noticeably long. With `load`, which answers whether
 * it has come, it asks for that itself, and says `what` didn't come where people can ask again. Without a connection it
 * also asks once there is one; `load` hears whether somebody has asked.
 */
export class Waiting extends define(Display, {
  type: 'display_waiting',
  settings: { what: '', load: null as ((isWanted: boolean) => Promise<boolean>) | null, hasFailed: false },
}) {
  static css = 'waiting load-mask';
  #waitNoMore = () => {};

  protected override ready() {
    super.ready();
    this.keep(() => this.#waitNoMore());
    void this.#ask();
  }

  /** Something else is wanted now. */
  updateLoad() {
    if (this.isConfigured) void this.#ask();
  }

  async #ask(isWanted = false) {
    const load = this.getLoad();
    this.#waitNoMore();
    if (!load) return;
    this.setHasFailed(false);
    const hasCome = await load(isWanted);
    if (this.isEnded || load !== this.getLoad()) return;
    this.setHasFailed(!hasCome);
    if (!hasCome) this.#waitNoMore = onceOnline(() => this.#ask());
  }

  override template() {
    if (this.getHasFailed()) return couldNotLoad(this.getWhat(), () => this.#ask(true));
    return html`<span class="turning"></span>Loading...`;
  }
}
