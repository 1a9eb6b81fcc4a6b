import { directive, Directive, type ElementPart } from 'lit-html/directive.js';
import { html } from '../foundation/component';
import './photo.css';

/** An element that passes to another row must not show the picture of the one before while its own loads. */
class Source extends Directive {
  #address: string | null = null;

  override render(_address: string) {}

  override update({ element }: ElementPart, [address]: [string]) {
    if (address === this.#address) return;
    if (this.#address) element.removeAttribute('src');
    this.#address = address;
    element.classList.toggle('missing', !address);
    if (address) (element as HTMLImageElement).src = address;
  }
}

const source = directive(Source);
const showMissing = ({ target }: Event) => (target as HTMLElement).classList.add('missing');

/** A picture from the server. Its place is kept while it loads, and stays quietly empty when there is none. */
export const photo = (address: string, size: '' | 'mid' | 'big' = '') =>
  html`<span class=${`picture photo ${size}`}
    ><img alt="" loading="lazy" @error=${showMissing} ${source(address)}
  /></span>`;
