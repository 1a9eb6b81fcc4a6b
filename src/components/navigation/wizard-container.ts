import { bindings, type Component, define, element } from '../../foundation/component';
import { leavePage } from './go-back';
import type { Navigator, StepOptions } from './navigator';
import { NavigationContainer } from './step-container';
import { WizardHeader } from './wizard-header';

/** Leads through fixed steps; none is ended by moving, and the step behind the last one ends the wizard. */
export class WizardContainer extends define(NavigationContainer, {
  type: 'wizard_container',
  settings: { showChildTitle: false },
  events: {} as { end_of_wizard: [] },
  eConfig: { titleBar: null, header: element(WizardHeader) },
}) {
  static bindings = bindings<WizardContainer>({ header: { container: (me) => me } });

  /** The step that was visible before the current one. */
  previousStep: Component | null = null;

  protected override ready() {
    super.ready();
    this.on('active_item_changed', (_me, _now, before) => {
      this.previousStep = before;
    });
  }

  /** It always moves itself, whatever stands in a step. */
  override fetchNavigationTarget(): Navigator {
    return this;
  }

  override navigateTo(step: Component | number, { animate }: StepOptions = {}) {
    return super.navigateTo(step, { animate });
  }

  /** Back to where an earlier step was opened from to be changed. */
  async navigateToPreviousStep(): Promise<boolean> {
    return !!this.previousStep && this.navigateTo(this.previousStep);
  }

  protected override onNavigateFromEnd() {
    this.act('end_of_wizard', [], () => this.onEndOfWizard());
  }

  protected onEndOfWizard() {}

  async closeWizard(animate = true): Promise<void> {
    await leavePage(this, animate);
  }
}
