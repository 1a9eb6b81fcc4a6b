import { html } from '../../../foundation/component';
import './chosen.css';

/** Shows which row of a list is the one; the row itself says so to a screen reader. */
export const chosenMark = (isChosen: boolean) =>
  html`<span class="choice chosen-mark" aria-hidden="true"
    ><input type="radio" tabindex="-1" .checked=${isChosen}
  /></span>`;
