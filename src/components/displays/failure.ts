import { html } from '../../foundation/component';
import { stayMarked } from '../../foundation/controls';

/** Says what didn't come, and lets the person ask for it again. */
export const couldNotLoad = (what: string, retry: () => Promise<unknown>) =>
  html`<p role="status">${what} couldn&rsquo;t be loaded.</p>
    <button type="button" class="button" @click=${() => stayMarked(retry())}>Retry</button>`;
