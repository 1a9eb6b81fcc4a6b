/*
 * Opens the panels that explain where a number stands on an invoice, and the one with the legal
 * notice. Both numbers share a single drawing, in which the caller's two figures place the ring.
 */
import { html, svg } from '../../../foundation/component';
import { safeHtml } from '../../../foundation/safe-html';
import { showInfoPanel } from '../../../components/help';

/** The head of an invoice, with a ring around one of its numbers. */
const invoice = (ringAt: number, ringWidth: number) =>
  html`<svg class="picture invoice" viewBox="0 0 240 120" role="img" aria-label="An invoice">
    <rect class="body" x="1" y="1" width="238" height="118" />
    <text x="12" y="22">INVOICE</text>
    ${[
      ['Branch', 'TX13', 12],
      ['Account Number', '1000014567', 104],
    ].map(
      ([label, value, x]) =>
        svg`<text class="small" x=${x} y="50">${label}</text><text x=${x} y="70">${value}</text>`,
    )}
    <path class="thin" d="M12 90H228M12 104H228" />
    <rect class="ring" x=${ringAt} y="36" width=${ringWidth} height="42" rx="6" />
  </svg>`;

/**
 * With "?raw" the import gives the page as text, and it is fetched when somebody asks for it.
 */
const legalNotices = () => import('../../../resources/pages/legal.html?raw').then((each) => each.default);

export const help = {
  // The ring runs from 4 to 64, around the branch that starts at 12; for the account number it
  // runs from 96 to 212, around the text at 104.
  branch: () => showInfoPanel('Where Can I Find my Branch Number?', invoice(4, 60)),
  accountNumber: () => showInfoPanel('Where Can I Find my Account Number?', invoice(96, 116)),
  legalNotice: async () => showInfoPanel('Legal Notice', html`${safeHtml(await legalNotices())}`),
};
