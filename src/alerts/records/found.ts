import { any, record, text } from '../../data/record';
import { html } from '../../foundation/component';

/** What a look-up of the alerts finds; it may have several lines, of which the first one names it. */
export class Found extends record('alert fast find', {
  DISPLAY: any<string | readonly string[]>(),
  VALUE: text(),
}) {
  get name() {
    return [this.DISPLAY].flat()[0] ?? '';
  }
}

/** Everything that is known of it, a line each. */
export const foundLines = ({ DISPLAY }: Found) =>
  html`<span class="main">${[DISPLAY].flat().map((line) => html`<span>${line}</span>`)}</span>`;
