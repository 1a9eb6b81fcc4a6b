import { Component, define } from '../component';
import './button.css';
import { iconElement, type IconName } from './icon';
import { isMeant, stayMarked } from './touch';

/** See the buttons in `components.css`; `stacked` has its icon above the text, in a bar. */
export type ButtonKind = 'go' | 'steel' | 'stop' | 'bare' | 'onward' | 'stacked';

const looks: Record<ButtonKind, string> = {
  go: 'go',
  steel: 'steel',
  stop: 'stop',
  bare: 'bare',
  onward: 'onward',
  stacked: 'bare stacked',
};

function part(cls: string, text = ''): HTMLElement {
  const made = document.createElement('span');
  made.className = cls;
  made.textContent = text;
  return made;
}

/**
 * Fires "tap" and calls its handler; when that answers a promise, it stays marked until the promise settles, and another
 * tap does nothing.
 */
export class Button extends define(Component, {
  type: 'button',
  settings: {
    text: '',
    icon: null as IconName | null,
    /** What a screen reader says; needed where there is no text. */
    label: null as string | null,
    /** A number or word in a corner; 0 and '' show none. */
    badge: null as number | string | null,
    kind: null as ButtonKind | null,
    disabled: false,
    /** What it started is still going on: it turns and can't be tapped. */
    busy: false,
    /** Ends what can't be taken back: nobody does it by tapping on where they tapped another button. */
    lookFirst: false,
    handler: null as ((button: Button) => unknown) | null,
  },
  events: {} as { tap: [] },
}) {
  static tag = 'button';
  static css = 'button';
  declare readonly el: HTMLButtonElement;
  #isAtWork = false;

  protected override ready() {
    super.ready();
    this.el.type = 'button';
    this.el.onclick = (click) => {
      if (isMeant(click, this.getText() || this.getLabel() || '', this.getLookFirst())) this.tap();
    };
  }

  /** What a finger does. */
  tap() {
    if (this.getDisabled() || this.getBusy() || this.#isAtWork) return;
    const started = this.getHandler()?.(this);
    this.fire('tap');
    if (!(started instanceof Promise)) return;
    void stayMarked(started);
    this.#isAtWork = true;
    const end = () => (this.#isAtWork = false);
    started.then(end, end);
  }

  updateText(text: string) {
    if (this.el.childElementCount) this.#draw();
    else this.el.textContent = text;
  }
  updateIcon() {
    this.#draw();
  }
  updateBadge() {
    this.#draw();
  }
  updateBusy(busy: boolean) {
    if (!busy && !this.isConfigured) return;
    this.el.ariaBusy = busy ? 'true' : null;
    this.#draw();
  }
  updateLabel(label: string | null) {
    this.el.ariaLabel = label;
  }
  updateDisabled(disabled: boolean) {
    this.el.disabled = disabled;
  }
  updateKind(kind: ButtonKind | null, old?: ButtonKind | null) {
    if (old) this.el.classList.remove(...looks[old].split(' '));
    if (kind) this.el.className += ` ${looks[kind]}`;
  }

  #draw() {
    // Reading a setting for the first time may draw too.
    const [icon, badge, text, isBusy] = [this.getIcon(), this.getBadge(), this.getText(), this.getBusy()];
    this.el.textContent = text;
    if (isBusy) this.el.prepend(part('turning'));
    else if (icon) this.el.prepend(iconElement(icon));
    if (badge) this.el.append(part('badge', String(badge)));
  }
}
