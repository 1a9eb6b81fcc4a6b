import { keyed } from 'lit-html/directives/keyed.js';
import { html } from '../foundation/component';
import './photo.css';

const showMissing = ({ target }: Event) => (target as HTMLElement).parentElement!.classList.add('missing');
const draw = (address: string) =>
  html`<span class="photo"><img src=${address} alt="" loading="lazy" @error=${showMissing} /></span>`;

/**
 * A picture from the server. Its place is kept while it loads, and stays quietly empty when there is none; an
 * element that passes to another row never shows the picture of the one before.
 */
export const photo = (address: string, size: '' | 'mid' | 'big' = '') =>
  html`<span class=${`picture ${size}`}
    >${address ? keyed(address, draw(address)) : html`<span class="photo missing"></span>`}</span
  >`;
