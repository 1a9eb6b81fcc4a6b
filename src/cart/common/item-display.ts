/*
 * Renders one product for a cart line, either as picture and name alone or with description and
 * numbers too. The template depends only on the item and the isShort setting.
 */
import { photo } from '../../components/photo';
import { define, Display, html, nothing } from '../../foundation/component';
import type { Product } from '../../products/records/product';

/**
 * Without a text the label goes as well, so no label stands there without its number.
 */
const number = (name: string, text: string) =>
  text ? html`<span>${name} <span class="code">${text}</span></span>` : nothing;

/** What a line is about: its picture and name, and unless it is short what else identifies it. */
export class ItemDisplay extends define(Display, { type: 'om_display_item', settings: { isShort: false } }) {
  /**
   * An item of null renders nothing, so the lines below can read its fields unchecked.
   */
  override template(item: Product | null) {
    if (!item) return nothing;
    const name = html`<strong class="name">${item.displayName}</strong>`;
    if (this.getIsShort()) return html`<div class="lead">${photo(item.thumbNailImagePath)}${name}</div>`;
    return html`<div class="lead">
      ${photo(item.thumbNailImagePath)}
      <div>
        ${name}${item.shortDescription ? html`<div class="small">${item.shortDescription}</div>` : nothing}
        <div class="more">
          ${number('TQ ITEM #:', item.itemNo)}${number('MFR. DESC.:', item.manufacturerDescription)}
          ${number('CSN:', item.customerStockNo)}
        </div>
      </div>
    </div>`;
  }
}
