import { render } from 'lit-html';
import { define, html, nothing, type Content } from '../../foundation/component';
import { Input } from './input';

/** What can be chosen. */
export interface Option<Value = unknown> {
  readonly text: string;
  readonly value: Value;
  readonly hidden?: boolean;
}

let last = 0;

/** One of few, all of them in view; its value is that of the one that is chosen. */
export class Radio extends define(Input, {
  type: 'field_panel_radio',
  settings: {
    options: [] as readonly Option[],
    /** The options stand side by side. */
    across: false,
    /** A tap on the chosen one chooses none. */
    clearable: false,
  },
}) {
  static css = 'field';
  protected override get missingText() {
    return 'This field is required.';
  }
  readonly #choices = document.createElement('div');
  readonly #group = `radio-${++last}`;

  /** The chosen option, with whatever else it holds. */
  fetchSelectedRadio(): Option | null {
    return this.getOptions().find(({ value }) => value === this.getValue()) ?? null;
  }

  /** What was chosen while it was offered shows nowhere now. */
  protected override get isEmpty(): boolean {
    return super.isEmpty || !this.fetchSelectedRadio();
  }

  /** What stands beside the mark. */
  protected content({ text }: Option): Content {
    return html`<span>${text}</span>`;
  }

  protected override ready() {
    super.ready();
    this.#choices.role = 'radiogroup';
    this.#choices.ariaLabel = this.getLabel() || this.getTitle() || this.getErrorName() || null;
    this.inner.append(this.#choices);
    this.follow(
      () => `choices ${this.getAcross() ? 'across' : ''}`,
      (name) => (this.#choices.className = name),
    );
    this.follow(
      () => this.getOptions().map((option) => this.#choice(option)),
      (choices) => render(choices, this.#choices),
    );
  }

  #takeBack({ value }: Option): boolean {
    const isTakenBack = this.getClearable() && value === this.getValue();
    if (isTakenBack) this.setValue(null);
    return isTakenBack;
  }

  #choice(option: Option) {
    if (option.hidden) return nothing;
    return html`<label class="choice">
      <input
        type="radio"
        name=${this.#group}
        .checked=${option.value === this.getValue()}
        ?disabled=${this.getDisabled() || this.getReadOnly()}
        @click=${() => this.#takeBack(option)}
        @keyup=${(event: KeyboardEvent) => {
          // A browser clicks no chosen one, but would choose it again.
          if (event.key === ' ' && this.#takeBack(option)) event.preventDefault();
        }}
        @change=${() => this.setValue(option.value)}
      />${this.content(option)}
    </label>`;
  }
}
