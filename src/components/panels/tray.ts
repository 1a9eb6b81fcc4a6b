import { bindings, type Content, define, Display, element, html, Panel } from '../../foundation/component';
import { Button, Footer, icon } from '../../foundation/controls';
import { askBeside } from '../navigation/unsaved';
import './tray.css';

/** Names a tray and closes it. */
export class TrayHeader extends define(Display, {
  type: 'tray_header',
  settings: { docked: 'top' as const, close: null as (() => void) | null },
}) {
  static css = 'titlebar';

  /** What it says in place of the title. */
  protected heading(): Content {
    return this.getTitle();
  }

  override template() {
    return html`<h2 class="titles title">${this.heading()}</h2>
      <button type="button" class="button bare" aria-label="Close" @click=${this.getClose()}>
        ${icon('times')}
      </button>`;
  }
}

/**
 * Slides in beside the page. Closing it fires "before_close"; saving fires "before_save", does what `save` says and
 * fires "save". A listener that answers false keeps it open.
 */
export class Tray extends define(Panel, {
  type: 'panel_tray',
  settings: { edge: 'right' as const, scrollable: true },
  events: {} as {
    before_close: [];
    before_save: [];
    save: [];
  },
  eConfig: {
    header: element(TrayHeader),
    footer: element(Footer),
    btnCancel: element(Button, { text: 'Cancel' }),
    btnSave: element(Button, { text: 'Save', kind: 'go' }),
  },
  eLayout: ['header', { name: 'footer', children: ['btnSave', 'btnCancel'] }],
}) {
  static bindings = bindings<Tray>({
    header: { title: (me) => me.getTitle(), close: (me) => () => me.handleClose() },
    btnCancel: { handler: (me) => () => me.handleClose() },
    btnSave: { handler: (me) => () => me.handleSave() },
  });

  protected override ready() {
    super.ready();
    // Without "Save", it has changed everything at once.
    if (this.getBtnSave()) askBeside(this);
  }

  handleClose() {
    if (this.fire('before_close')) this.hide();
  }

  async handleSave() {
    if (!this.fire('before_save')) return;
    if ((await this.save()) !== false && this.fire('save')) this.hide();
  }

  /** What "Save" does; false, or a promise of it, keeps the tray open. */
  protected save(): unknown {
    return true;
  }
}
