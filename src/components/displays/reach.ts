import { html, nothing } from '../../foundation/component';
import { icon, stayMarked, type IconName } from '../../foundation/controls';
import { isMeant } from '../../foundation/controls/touch';
import type { Content } from '../../foundation/component';
import './reach.css';

/** A way to reach somebody, or something else to do with them: an icon with its word. */
export interface Key {
  readonly text: string;
  readonly icon: IconName;
  /** Something new waits there, which this says. */
  readonly news?: string | null;
  /** It switches something on and off. */
  readonly isOn?: boolean;
  readonly handler: () => unknown;
}

/** Who it is, with what can be done beside it. */
export const reach = (words: Content, keys: readonly (Key | null | false)[]) =>
  html`<div class="reach">
    <div>${words}</div>
    ${keys.map((key) => (key ? keyButton(key) : nothing))}
  </div>`;

function keyButton({ text, icon: name, news, isOn, handler }: Key) {
  const tap = (click: MouseEvent) => {
    // The second half of a double tap would switch it back.
    if (isOn !== undefined && !isMeant(click, `${text} ${isOn}`, true)) return;
    const started = handler();
    if (started instanceof Promise) void stayMarked(started);
  };
  return html`<button
    type="button"
    class="button stacked"
    aria-pressed=${isOn === undefined ? nothing : String(isOn)}
    @click=${tap}
  >
    ${icon(name)}${text}${news ? html`<span class="dot" role="img" aria-label=${news}></span>` : nothing}
  </button>`;
}
