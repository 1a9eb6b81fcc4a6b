import { bindings, type Component, define, element } from '../../foundation/component';
import { goBack } from './go-back';
import { Navigator, stateOf, type PageState, type StepOptions } from './navigator';
import { TitleBar } from './title-bar';
import { WizardHeader } from './wizard-container';

/**
 * Steps that say themselves when they are done: "wizard_step_complete" leads to the next one, "close_wizard"
 * closes the wizard. After the last step it fires "end_of_wizard".
 */
export class Wizard extends define(Navigator, {
  type: 'wizard',
  eConfig: { titleBar: element(TitleBar), nav: element(WizardHeader) },
  eLayout: ['titleBar', 'nav'],
}) {
  static bindings = bindings<Wizard>({ nav: { container: (me) => me } });

  override get pageState(): PageState {
    return stateOf(this);
  }
  override get barState(): PageState {
    return { ...stateOf(this), hideBack: this.getHideBack() };
  }

  override insert<T extends Component>(step: T, position?: number): T {
    super.insert(step, position);
    if (!step.getDocked()) {
      step.on('wizard_step_complete', () => void this.nextStep());
      step.on('close_wizard', (closed?: () => void) => void this.closeWizard(closed));
    }
    return step;
  }

  async nextStep() {
    const next = this.pages[this.activeIndex + 1];
    if (next) await this.goToStep(next);
    else this.fire('end_of_wizard', this);
  }

  async prevStep() {
    const previous = this.pages[this.activeIndex - 1];
    if (previous) await this.activate(previous, 'right');
    else await this.btnBackTap();
  }

  async goToStep(step: Component | number) {
    const to = typeof step === 'number' ? this.pages[step] : step;
    if (!to || to === this.activeItem || !this.pages.includes(to)) return;
    await this.activate(to, this.pages.indexOf(to) < this.activeIndex ? 'right' : 'left');
    to.fire('wizard_step_begin', to);
  }

  /** The back button: one step back, and out of the wizard on the first. */
  async btnBackTap() {
    if (this.activeIndex > 0) await this.prevStep();
    else await this.closeWizard();
  }

  async closeWizard(closed?: () => void) {
    const hasLeft = await goBack({ destroy: true, skipNested: true });
    if (hasLeft && typeof closed === 'function') closed();
  }

  override async goBack() {
    await this.btnBackTap();
    return true;
  }
  override async resetToFirst({ animate = true }: StepOptions = {}) {
    const [first] = this.pages;
    if (first) await this.activate(first, animate ? 'right' : undefined);
  }
}
