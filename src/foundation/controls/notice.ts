import { Component, define } from '../component';

/** A sentence that must not be missed; takes no room without one. */
export class Notice extends define(Component, { type: 'notice', settings: { text: '' } }) {
  static css = 'notice';

  protected override ready() {
    super.ready();
    this.el.role = 'status';
  }

  updateText(text: string) {
    this.el.textContent = text;
  }
}
