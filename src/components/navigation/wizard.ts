import { checkValidation } from '../validation';
import { bindings, type Component, define, element } from '../../foundation/component';
import type { Direction } from '../../foundation/component/slide';
import { router } from '../../foundation/router';
import { goBack } from './go-back';
import { leavePage } from './leave-page';
import { Navigator, ownState, type PageState, type StepOptions } from './navigator';
import { TitleBar } from './title-bar';
import { WizardHeader } from './wizard-header';

declare module '../../foundation/component/component' {
  interface PageEvents {
    wizard_step_begin: [];
    wizard_step_complete: [];
    close_wizard: [closed?: () => void];
  }
}

/**
 * Steps that say themselves when they are done: "wizard_step_complete" leads to the next one, unless `mayLeave`
 * refuses, and "close_wizard" closes the wizard. The last step leads to `finish`. The title bar shows the wizard's own
 * title, and its action button fires "btn_action_tap" on the wizard.
 */
export class Wizard extends define(Navigator, {
  type: 'wizard',
  settings: {
    /** Back from a step that is changed once more leads to where the person was, not to the step before. */
    returnsFromEdit: false,
  },
  events: {} as { end_of_wizard: [] },
  eConfig: { titleBar: element(TitleBar), nav: element(WizardHeader) },
}) {
  static bindings = bindings<Wizard>({ nav: { container: (me) => me } });

  #isAsking = false;
  /** A step that is changed once more, where the person came from, and where they go on from it. */
  #edited: { readonly step: Component; readonly from: Component | null; next: Component | null } | null =
    null;

  override get pageState(): PageState {
    return ownState(this);
  }
  override get barState(): PageState {
    return ownState(this);
  }

  override insert<T extends Component>(step: T, position?: number): T {
    const isNew = !this.contains(step);
    super.insert(step, position);
    if (isNew && !step.getDocked()) {
      step.on('wizard_step_complete', () => this.#whileShown(step, () => this.nextStep()));
      step.on('close_wizard', (_step, closed) => this.#whileShown(step, () => this.closeWizard(closed)));
      step.on('before_go_back_from', (_step, to) => this.#returnTo(to));
    }
    return step;
  }

  /**
   * The browser's history leads to an earlier step, and ends none. It leads to no later one, which may need what has
   * been changed since.
   */
  #returnTo(step: Component) {
    if (this.#returning) void this.prevStep();
    else if (this.pages.indexOf(step) < this.activeIndex) void this.activate(step, 'right');
    return false;
  }

  /** A step that is being left may say so a second time. */
  #whileShown(step: Component, act: () => Promise<void>) {
    if (step === this.activeItem) void act();
  }

  /**
   * Asked, and waited for, when a step is done: the place to save it. Nobody is asked on the way back, but where it leads to a
   * review, which shows what was changed.
   */
  protected async mayLeave(_step: Component): Promise<boolean> {
    return true;
  }

  /**
   * What was right when its step was done may be wrong at the end: a day has passed, or something else was chosen since.
   * People are led to the first such step, and read what is wrong there.
   */
  protected async holdsStill(): Promise<boolean> {
    for (const step of this.pages) {
      const found = step.validate();
      if (found.valid) continue;
      await this.editStep(step);
      return checkValidation(found);
    }
    return true;
  }

  /** What all steps were for. While that is waited for, nobody can do it a second time. */
  protected async finish(): Promise<unknown> {
    return this.fire('end_of_wizard');
  }

  async #isLeft(step: Component): Promise<boolean> {
    if (this.#isAsking) return false;
    this.#isAsking = true;
    const isLeft = await this.mayLeave(step).finally(() => (this.#isAsking = false));
    // The person may have gone back meanwhile.
    return isLeft && step === this.activeItem;
  }

  async nextStep() {
    const step = this.activeItem;
    if (!step || !(await this.#isLeft(step))) return;
    const edited = this.#edited?.step === step ? this.#edited : null;
    if (edited) this.#edited = null;
    if (edited?.next && this.getReturnsFromEdit()) return this.#begin(edited.next, 'left');
    const next = edited?.next ?? this.pages[this.activeIndex + 1];
    if (next) return this.goToStep(next);
    this.#isAsking = true;
    await this.finish().finally(() => (this.#isAsking = false));
  }

  /** Back to a step that the person wants to change; once that is done, they are where they were. */
  async editStep(step: Component) {
    this.#edited = { step, from: this.activeItem, next: this.activeItem };
    // The browser's back button returns from it, too.
    if (this.getReturnsFromEdit()) router.leavePlace();
    await this.goToStep(step);
  }

  /** What has been changed leads through all steps that follow, and "Back" still to where the person was. */
  protected leadOn() {
    if (this.#edited) this.#edited.next = null;
  }

  get #returning(): Component | null {
    return this.getReturnsFromEdit() && this.#edited?.step === this.activeItem ? this.#edited!.from : null;
  }

  override get hasWayBack() {
    return super.hasWayBack || !!this.#returning;
  }

  async prevStep() {
    const returning = this.#returning;
    if (returning) {
      const step = this.activeItem!;
      // Where something is wrong in it, that is said before the end.
      const { valid, postpone } = step.validate();
      if (!valid) postpone?.();
      else if (!(await this.#isLeft(step))) return;
      this.#edited = null;
    }
    const previous = returning ?? this.pages[this.activeIndex - 1];
    if (previous) await this.activate(previous, 'right');
    else await this.btnBackTap();
  }

  async goToStep(step: Component | number) {
    const to = typeof step === 'number' ? this.pages[step] : step;
    if (!to || to === this.activeItem || !this.pages.includes(to)) return;
    const isBack = this.pages.indexOf(to) < this.activeIndex;
    // The browser's back button leads through the steps, too.
    if (!isBack) router.leavePlace();
    await this.#begin(to, isBack ? 'right' : 'left');
  }

  async #begin(step: Component, direction: Direction) {
    await this.activate(step, direction);
    step.fire('wizard_step_begin');
  }

  /** The back button: one step back, and out of the wizard on the first. */
  async btnBackTap() {
    if (this.hasWayBack) await this.prevStep();
    else await this.closeWizard();
  }

  async closeWizard(closed?: () => void) {
    const hasLeft = await leavePage(this);
    if (hasLeft && typeof closed === 'function') closed();
  }

  override showPage(step: Component) {
    return goBack({ container: this, to: step, destroy: true });
  }

  protected override async stepBack() {
    await this.btnBackTap();
    return true;
  }

  override handleActionTap() {
    this.fire('btn_action_tap');
  }

  override async resetToFirst({ animate = true }: StepOptions = {}) {
    const [first] = this.pages;
    if (first) await this.activate(first, animate ? 'right' : undefined);
  }
}
