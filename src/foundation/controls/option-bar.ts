import { define, Display, html } from '../component';
import { moveAlongTabs } from './arrows';

export interface Option {
  readonly value: unknown;
  readonly text: string;
}

/** One of a few ways to see what stands below: a time span, a level. Tells a choice by "value_changed". */
export class OptionBar extends define(Display, {
  type: 'option_bar',
  settings: { options: [] as readonly Option[], value: null as unknown },
}) {
  static css = 'options';

  protected override ready() {
    super.ready();
    this.el.role = 'tablist';
    this.el.onkeydown = moveAlongTabs;
  }

  override template() {
    const chosen = this.getValue();
    return html`${this.getOptions().map(
      ({ value, text }, index) =>
        html`<button
          type="button"
          role="tab"
          class="option"
          aria-selected=${value === chosen}
          tabindex=${value === chosen || (chosen === null && !index) ? 0 : -1}
          @click=${() => this.setValue(value)}
        >
          ${text}
        </button>`,
    )}`;
  }
}
