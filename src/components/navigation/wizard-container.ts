import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import type { Component } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { goBack } from './go-back';
import { Navigator, type StepOptions } from './navigator';
import { NavigationContainer } from './step-container';

/** The steps as a row: done, current and coming; on a phone only the current one is named. */
export class WizardHeader extends define(Display, {
  type: 'wizard_header',
  settings: {
    docked: 'top' as const,
    container: null as Navigator | null,
    /** A tap on a step leads there. */
    allowNavigation: false,
  },
}) {
  override template() {
    const container = this.getContainer();
    const active = container?.activeIndex ?? 0;
    const step = (page: Component, index: number) => {
      const text = index === active || !screen.isPhone ? page.getTitle() : String(index + 1);
      const state = index < active ? 'prev-step done' : index > active ? 'next-step' : 'active-step';
      const go = () => {
        if (this.getAllowNavigation() && container instanceof NavigationContainer)
          void container.navigateTo(page);
      };
      const current = index === active ? 'step' : 'false';
      return this.getAllowNavigation()
        ? html`<li><button class="step ${state}" aria-current=${current} @click=${go}>${text}</button></li>`
        : html`<li class="step ${state}" aria-current=${current}>${text}</li>`;
    };
    return html`<ol class="steps ${screen.isPhone ? '' : 'wide'}">
      ${container?.pages.map(step)}
    </ol>`;
  }
}

/** Leads through fixed steps; none is ended by moving, and the step behind the last one ends the wizard. */
export class WizardContainer extends define(NavigationContainer, {
  type: 'wizard_container',
  settings: { showChildTitle: false },
  eConfig: { titleBar: null, header: element(WizardHeader) },
  eLayout: ['header'],
}) {
  static bindings = bindings<WizardContainer>({ header: { container: (me) => me } });

  /** The step that was visible before the current one. */
  previousStep: Component | null = null;

  protected override ready() {
    super.ready();
    this.on('active_item_changed', (_me, _now, before: Component | null) => {
      this.previousStep = before;
    });
  }

  override navigateTo(step: Component | number, { animate }: StepOptions = {}) {
    return super.navigateTo(step, { animate });
  }
  override next({ animate }: StepOptions = {}) {
    return super.next({ animate, skipNested: true });
  }
  override previous({ animate }: StepOptions = {}) {
    return super.previous({ animate, skipNested: true });
  }

  /** Back to where an earlier step was opened from to be changed. */
  async navigateToPreviousStep(): Promise<boolean> {
    return !!this.previousStep && this.navigateTo(this.previousStep);
  }

  protected override onNavigateFromEnd() {
    this.act('end_of_wizard', [this], () => this.onEndOfWizard());
  }

  protected onEndOfWizard() {}

  async closeWizard(animate = true): Promise<void> {
    const { parent } = this;
    if (parent instanceof Navigator) await parent.goBack({ destroy: true, animate, skipNested: true });
    else if (parent instanceof Container) {
      await goBack({ container: parent, destroy: true, animation: animate && 'right', skipNested: true });
    } else this.end();
  }
}
