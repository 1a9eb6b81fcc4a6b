/*
 * Asks whether an item is to be ordered and stores the answer as its ACTUAL_COUNT. No writes 0 and
 * Yes writes KEEP_FILL_QTY; the pressed button is worked out from the item again, so the pad holds
 * no answer itself. Prev, Next and Done just fire events for the owner to act on.
 */
import { define, Display, html } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import type { Item } from '../records/item';
import type { PadEvents } from './keypad';
import './keep-fill-pad.css';
import { takeThumbs } from './thumbs';

/** Nothing is counted: the person only says whether the shelf is to be filled up again. */
export class KeepFillPad extends define(Display, {
  type: 'count_widget_keep_fill_pad',
  settings: { item: null as Item | null, readOnly: false },
  events: {} as PadEvents,
}) {
  protected override ready() {
    super.ready();
    takeThumbs(this);
  }

  override template() {
    const item = this.getItem();
    const quantity = item?.KEEP_FILL_QTY ?? 0;
    // Null must stay apart from 0: null leaves both buttons unpressed, 0 presses No, and another
    // count such as 12 presses Yes.
    const answer = item?.ACTUAL_COUNT ?? null;
    // Without an item the button is disabled, which the assertion in its click handler relies on.
    const choice = (text: string, count: number, isChosen: boolean) =>
      html`<button
        type="button"
        class=${isChosen ? 'button steel' : 'button'}
        aria-pressed=${isChosen}
        ?disabled=${!item || this.getReadOnly()}
        @click=${() => item!.set('ACTUAL_COUNT', count)}
      >
        ${text}
      </button>`;
    const lead = (text: string, event: keyof PadEvents, look = '') =>
      html`<button type="button" class="key word ${look}" @click=${() => this.fire(event)}>${text}</button>`;
    return html`<div class="question">
        <p>
          Keep Fill: <span class="figure">${item ? formatNumber(quantity, { separators: true }) : ''}</span>
        </p>
        <p>Would you like to order this item?</p>
        <div class="answers">
          ${choice('No', 0, answer === 0)}${choice('Yes', quantity, answer !== null && answer !== 0)}
        </div>
      </div>
      <div class="keypad">
        ${lead('Prev', 'action_prev')}${lead('Next', 'action_next')}${lead('Done', 'action_done', 'go')}
      </div>`;
  }
}
