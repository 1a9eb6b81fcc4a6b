import { Component, define } from '../component';
import './button.css';
import { iconElement, type IconName } from './icon';
import { stayMarked } from './touch';

/** See the buttons in `components.css`; `stacked` has its icon above the text, in a bar. */
export type ButtonKind = '' | 'go' | 'steel' | 'stop' | 'bare' | 'leads' | 'stacked';

const looks: Record<ButtonKind, string> = {
  '': '',
  go: ' go',
  steel: ' steel',
  stop: ' stop',
  bare: ' bare',
  leads: ' leads',
  stacked: ' bare stacked',
};

function part(cls: string, text = ''): HTMLElement {
  const made = document.createElement('span');
  made.className = cls;
  made.textContent = text;
  return made;
}

/** Fires "tap" and calls its handler; when that answers a promise, it stays marked until the promise settles. */
export class Button extends define(Component, {
  type: 'button',
  settings: {
    text: '',
    icon: null as IconName | null,
    /** What a screen reader says; needed where there is no text. */
    label: '',
    /** A number or word in a corner; 0 and '' show none. */
    badge: 0 as number | string,
    kind: '' as ButtonKind,
    disabled: false,
    /** What it started is still going on: it turns and can't be tapped. */
    busy: false,
    handler: null as ((button: Button) => unknown) | null,
  },
}) {
  static tag = 'button';
  declare readonly el: HTMLButtonElement;

  protected override ready() {
    super.ready();
    this.el.type = 'button';
    this.el.onclick = () => this.tap();
    this.#draw();
  }

  /** What a finger does. */
  tap() {
    if (this.getDisabled() || this.getBusy()) return;
    const started = this.getHandler()?.(this);
    this.fire('tap', this);
    if (started instanceof Promise) void stayMarked(started);
  }

  updateText() {
    this.#redraw();
  }
  updateIcon() {
    this.#redraw();
  }
  updateBadge() {
    this.#redraw();
  }
  updateBusy(busy: boolean) {
    this.el.ariaBusy = busy ? 'true' : null;
    this.#redraw();
  }
  updateLabel(label: string) {
    this.el.ariaLabel = label || null;
  }
  updateDisabled(disabled: boolean) {
    this.el.disabled = disabled;
  }
  updateKind(kind: ButtonKind, old: ButtonKind = '') {
    const { className } = this.el;
    this.el.className = (looks[old] ? className.replace(looks[old], '') : className) + looks[kind];
  }

  #redraw() {
    if (this.isConfigured) this.#draw();
  }

  #draw() {
    const icon = this.getIcon();
    const badge = this.getBadge();
    this.el.textContent = this.getText();
    if (this.getBusy()) this.el.prepend(part('turning'));
    else if (icon) this.el.prepend(iconElement(icon));
    if (badge) this.el.append(part('badge', String(badge)));
  }
}
