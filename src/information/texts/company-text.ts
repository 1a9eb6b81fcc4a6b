import { device } from '../../device/device';
import { bindings, define, Display, html } from '../../foundation/component';
import { safeHtml } from '../../foundation/safe-html';
import './company-text.css';
import { texts, type TextName } from './texts';

/** A text of the company, and in it the section that was asked for. */
export class CompanyText extends define(Display, {
  type: 'company_text',
  settings: { text: 'about' as TextName, section: '' },
}) {
  static css = 'paper scroll';
  static bindings = bindings<CompanyText>({
    title: (me) => texts[me.getText()].title,
    trackViewConfig: (me) => ({ category: texts[me.getText()].visit }),
  });

  protected override ready() {
    super.ready();
    this.onFirstSeen(() => this.showSection(this.getSection()));
    // Such links lead out of the application.
    this.listen(this.el, 'click', (event) => {
      const link = (event.target as Element).closest<HTMLAnchorElement>('a.system-link');
      if (!link) return;
      event.preventDefault();
      device.browser.open(link.href, { isSystem: true });
    });
  }

  /** Nothing happens for a name that the text lacks. */
  showSection(name: string) {
    if (name) this.el.querySelector(`#${CSS.escape(name)}`)?.scrollIntoView();
  }

  override template() {
    return html`<article>${safeHtml(texts[this.getText()].markup)}</article>`;
  }
}
