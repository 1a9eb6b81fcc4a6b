import { keepCursor } from '../keyboard';
import { Container } from './container';
import { define } from './define';
import './panel.css';

const looks = { left: ['tray', 'left'], right: ['tray'], bottom: ['sheet'], middle: ['dialog'] };

/** Hides a panel, whatever page it shows. */
const leaving = 'leaving';

/**
 * Floats above the page: in the middle, or slid in from an edge. It holds the keyboard until it is hidden and
 * gives it back; of several, the one shown last is on top.
 */
export class Panel extends define(Container, {
  type: 'panel',
  settings: {
    edge: 'middle' as keyof typeof looks,
    open: false,
    /** A mask covers everything else. */
    modal: true,
    hideOnMaskTap: true,
    /** Ends once it is out of sight. */
    destroyOnHide: false,
  },
  events: {} as {
    show: [];
    /** Its "beforehide" may refuse. */
    hide: [];
    /** Also Escape, and when it then hides the panel, unless a listener answers false. */
    mask_tap: [];
  },
}) {
  static tag = 'dialog';
  static css = 'panel';
  declare readonly el: HTMLDialogElement;
  #isPressedOnMask = false;
  /**
   * Browsers give the field behind a panel the keyboard back, but without the cursor if that has been in the panel
   * meanwhile: nothing that is typed next would arrive.
   */
  #putCursor = () => {};

  override get isFloated() {
    return true;
  }

  show() {
    this.setOpen(true);
  }

  hide() {
    this.setOpen(false);
  }

  /** What the back button of the browser or the device does; a panel with pages may have one to go back to. */
  protected stepBack() {
    this.hide();
  }

  protected override ready() {
    super.ready();
    const { el } = this;
    this.#look(this.getEdge());
    el.tabIndex = -1;
    el.onpointerdown = (event) => {
      // While it comes, the tap is the second half of the one that opened it.
      this.#isPressedOnMask = !el.getAnimations().length && this.#isOnMask(event);
    };
    el.onclick = (event) => {
      if (this.#isPressedOnMask && this.#isOnMask(event)) this.#tapMask();
    };
    el.onkeydown = (event) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      event.preventDefault();
      event.stopPropagation();
      if (this.fire('mask_tap') && !this.isEnded) this.hide();
    };
    // The browser's own way back, and `leaveTop`.
    el.oncancel = (event) => {
      if (event.target !== el) return;
      event.preventDefault();
      this.stepBack();
    };
    // A browser lets out whoever goes back again and again, also of a question for whose answer everything waits.
    el.onclose = () => {
      if (this.getOpen() && !this.isEnded && !el.open) el.showModal();
    };
    el.addEventListener(leaving, () => this.hide());
    el.onanimationend = (event) => {
      if (event.target === el && !this.getOpen()) this.#disappear();
    };
    if (this.getOpen()) this.#appear();
  }

  updateTitle(title: string) {
    this.el.ariaLabel = title || null;
  }

  updateEdge(edge: keyof typeof looks, old?: keyof typeof looks) {
    if (old) this.el.classList.remove(...looks[old]);
    if (this.isConfigured) this.#look(edge);
  }

  #look(edge: keyof typeof looks) {
    this.el.classList.add(...looks[edge]);
  }

  applyOpen(open: boolean, wasOpen?: boolean) {
    const isRefused = !open && wasOpen && !this.fire('beforehide');
    return isRefused ? undefined : open;
  }

  updateOpen(open: boolean) {
    if (!this.isConfigured) return;
    if (open) this.#appear();
    else this.#leave();
  }

  #appear() {
    const { el } = this;
    el.classList.remove('leaving');
    document.body.append(el);
    this.#putCursor = keepCursor();
    // Whatever isn't modal would lie below a modal panel.
    if (this.getModal() || document.querySelector('dialog:modal')) el.showModal();
    else el.show();
    // A field that doesn't ask for the keyboard would open it on a phone, over half of the panel.
    if (!el.querySelector('[autofocus]')) el.focus();
    // Messages know such taps, and those that follow them.
    if (el.role !== 'alertdialog') {
      leaveSecondHalf();
      raiseMessages();
    }
    this.fire('show');
  }

  #leave() {
    const { el } = this;
    leaveSecondHalf();
    el.close();
    this.#putCursor();
    el.classList.add('leaving');
    this.fire('hide');
    if (!this.isEnded && !el.getAnimations().length) this.#disappear();
  }

  #disappear() {
    this.el.remove();
    if (this.getDestroyOnHide()) this.end();
  }

  #isOnMask(event: MouseEvent): boolean {
    const { left, right, top, bottom } = this.el.getBoundingClientRect();
    const { clientX: x, clientY: y } = event;
    return event.target === this.el && (x < left || x > right || y < top || y > bottom);
  }

  #tapMask() {
    if (this.fire('mask_tap') && !this.isEnded && this.getHideOnMaskTap()) this.hide();
  }

  override end() {
    if (this.isEnded) return;
    if (this.el.open) this.el.close();
    super.end();
  }
}

function onlyMeant(click: MouseEvent) {
  if (click.detail < 2) return;
  click.preventDefault();
  click.stopPropagation();
}

/** That of a double tap that shows or hides a panel isn't for what is under the finger then. */
const leaveSecondHalf = () => document.addEventListener('click', onlyMeant, { capture: true, once: true });

/** A panel that comes while a message is read stays behind it. */
function raiseMessages() {
  for (const message of document.querySelectorAll<HTMLDialogElement>('[role=alertdialog]:modal')) {
    message.close();
    document.body.append(message);
    message.showModal();
  }
}

/** What the device's back button does first: leaves the panel or message on top. False when there is none. */
export function leaveTop(): boolean {
  const top = [...document.querySelectorAll('dialog[open]')].at(-1);
  top?.dispatchEvent(new Event('cancel', { cancelable: true }));
  return !!top;
}

/** Hides what was slid in over a page that is left. */
export function leaveTrays() {
  for (const tray of document.querySelectorAll('dialog:is(.tray, .sheet)[open]'))
    tray.dispatchEvent(new Event(leaving));
}
