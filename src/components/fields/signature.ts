import type { default as SignaturePad, PointGroup } from 'signature_pad';
import {
  bindings,
  Component,
  create,
  define,
  Display,
  element,
  html,
  nothing,
  Panel,
} from '../../foundation/component';
import { report } from '../../foundation/reactive';
import { untilFetched } from '../../foundation/until-fetched';
import { Input } from './input';
import './signature.css';

const fetchPad = () => import('signature_pad');

/** As large as it was drawn, unless a part of it would lie outside. */
function fit(drawn: readonly PointGroup[], width: number, height: number): PointGroup[] {
  const points = drawn.flatMap((each) => each.points);
  const by = Math.min(
    1,
    ...points.map(({ x, y }) => Math.min(width / Math.max(x, 1), height / Math.max(y, 1))),
  );
  return drawn.map((group) => ({
    ...group,
    points: group.points.map((point) => ({ ...point, x: point.x * by, y: point.y * by })),
  }));
}

/** The glass that is written on. */
class Glass extends define(Component, { type: 'signature_glass', settings: { value: '' } }) {
  static tag = 'canvas';
  static css = 'pad';
  declare readonly el: HTMLCanvasElement;
  #pad: SignaturePad | null = null;

  protected override ready() {
    super.ready();
    this.onSeen(() => void this.#begin());
  }

  /** As fine as the screen; another size begins anew with what was drawn. */
  async #begin() {
    const code = await untilFetched(fetchPad, () => !this.isEnded);
    if (!code || this.isEnded) return;
    const { el } = this;
    const drawn = this.#pad?.toData();
    const ratio = Math.max(1, devicePixelRatio);
    el.width = el.offsetWidth * ratio;
    el.height = el.offsetHeight * ratio;
    el.getContext('2d')!.scale(ratio, ratio);
    this.#pad ??= new code.default(el, { penColor: '#141c1f' });
    this.#pad.clear();
    if (drawn) this.#pad.fromData(fit(drawn, el.offsetWidth, el.offsetHeight));
  }

  clear() {
    this.#pad?.clear();
  }

  /** The picture as a text; empty when nothing was drawn. */
  get picture(): string {
    return !this.#pad || this.#pad.isEmpty() ? '' : this.#pad.toDataURL('image/png');
  }

  override end() {
    this.#pad?.off();
    super.end();
  }
}

class SheetBar extends define(Display, {
  type: 'signature_sheet_bar',
  settings: { docked: 'top' as const },
}) {
  static css = 'footer';
  override template() {
    const sheet = this.owner as SignatureSheet;
    return html`<button type="button" class="button bare" @click=${() => sheet.hide()}>CANCEL</button>
      <button type="button" class="button bare" @click=${() => sheet.clear()}>CLEAR</button>
      <button type="button" class="button bare" @click=${() => sheet.done()}>DONE</button>`;
  }
}

/** Slides in from below; the buttons stand above the line, where no hand rests. A hand beside it drops no signature. */
class SignatureSheet extends define(Panel, {
  type: 'signature_sheet',
  settings: { edge: 'bottom' as const, title: 'Signature', hideOnMaskTap: false, destroyOnHide: true },
  events: {} as { drawn: [picture: string] },
  eConfig: { bar: element(SheetBar), glass: element(Glass) },
}) {
  #isCleared = false;

  clear() {
    this.#isCleared = true;
    this.getGlass()!.clear();
  }

  /** Whoever has only looked keeps what was signed before. */
  done() {
    const { picture } = this.getGlass()!;
    if (picture || this.#isCleared) this.fire('drawn', picture);
    this.hide();
  }
}

class Drawn extends define(Display, {
  type: 'signature_drawn',
  settings: { picture: '', open: null as (() => void) | null },
}) {
  override template() {
    const picture = this.getPicture();
    return html`<button type="button" class="pad" aria-label="Draw the signature" @click=${this.getOpen()}>
      ${picture ? html`<img src=${picture} alt="Signature" />` : nothing}
    </button>`;
  }
}

/** Somebody's signature, drawn on a sheet of its own; its value is the picture as a text. */
export class Signature extends define(Input, {
  type: 'tq_signature',
  settings: { value: '', defaultValue: '', label: 'Signature', errorName: 'Signature' },
  eConfig: { drawn: element(Drawn) },
}) {
  static bindings = bindings<Signature>({
    drawn: { picture: (me) => me.getValue(), open: (me) => () => me.open() },
  });

  protected override ready() {
    super.ready();
    // On a slow line the glass would take no ink yet when people begin to write on it.
    void fetchPad().catch(report);
  }

  open() {
    const sheet = create(SignatureSheet, {}, this);
    sheet.on('drawn', (_sheet, picture) => this.setValue(picture));
    sheet.show();
  }
}
