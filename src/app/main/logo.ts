import { Component, define } from '../../foundation/component';
import { logo } from '../../foundation/controls';
import { render } from 'lit-html';

/** Fires "tq_logo_tap"; leads back to the start. */
export class Logo extends define(Component, { type: 'tq_logo' }) {
  static tag = 'button';
  protected override ready() {
    super.ready();
    this.el.ariaLabel = 'Torvek, to the first page';
    this.el.onclick = () => this.fire('tq_logo_tap', this);
    render(logo(), this.el);
  }
}
