import { nothing, render, type TemplateResult } from 'lit-html';
import { Component } from './component';
import { define } from './define';

export type Content = TemplateResult | string | typeof nothing;

/** Shows its data by a template, mere text as it is; drawn again when something that the template reads has changed. */
export class Display extends define(Component, { type: 'display', settings: { data: null as unknown } }) {
  template(data: any): Content {
    return typeof data === 'string' ? data : nothing;
  }

  protected override ready() {
    super.ready();
    // It may hold text alone: the keyboard scrolls it itself.
    if (this.el.classList.contains('scrollable')) this.el.tabIndex = 0;
    this.follow(
      () => this.template(this.getData()),
      (content) => render(content, this.el),
    );
  }
}
