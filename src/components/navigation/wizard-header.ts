/*
 * Draws the steps of a navigator as an ordered list from its pages and active index, and keeps
 * neither itself.
 */
import { type Component, define, Display, html, nothing } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import type { Navigator } from './navigator';
import './wizard-header.css';

/** The steps as a row: done, current and coming; where there is little room only the current one is named. */
export class WizardHeader extends define(Display, {
  type: 'wizard_header',
  settings: {
    docked: 'top' as const,
    container: null as Navigator | null,
  },
}) {
  override template() {
    // Without a container both defaults hold, and the list is empty.
    const { pages = [], activeIndex = 0 } = this.getContainer() ?? {};
    return html`<ol class="steps ${screen.isWide ? 'wide' : ''}">
      ${pages.map((page, index) => this.#step(page, index, activeIndex))}
    </ol>`;
  }

  #step(page: Component, index: number, active: number) {
    const title = page.getTitle();
    const isActive = index === active;
    // With the second of three steps active, a narrow screen reads "1", that step's title, "3"; a
    // wide one has all three titles.
    const text = isActive || screen.isWide ? title : index + 1;
    const state = isActive ? 'active-step' : index < active ? 'prev-step done' : 'next-step';
    return html`<li class="step ${state}" aria-current=${isActive ? 'step' : nothing}>${text}</li>`;
  }
}
