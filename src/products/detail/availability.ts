/*
 * Shows whether a product can be had. The product handed to show runs through a chain of cases in
 * which the first match wins: inactive, obsolete, branch staff, then everybody else. Branch staff
 * read three quantities, the others one status line. Below it, a user with isUldaUser set also
 * gets a button that leads to the item's locations.
 */
import { define, html, nothing } from '../../foundation/component';
import { icon, type IconName } from '../../foundation/controls';
import { formatNumber } from '../../foundation/number';
import { user } from '../../data/session/current';
import { goToAvailability } from '../links';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

const status = (text: string, look = '', mark?: IconName) =>
  html`<div class="status ${look}">${mark ? icon(mark) : nothing}${text}</div>`;

/** 99,999 in full, then 100K. */
const count = (quantity: number, name: string) =>
  html`<div>
    <span class=${quantity === 0 ? 'figure soft' : 'figure'}
      >${formatNumber(quantity, { separators: true, shorten: quantity > 99_999 })}</span
    ><span class="soft">${name}</span>
  </div>`;

/** Whether a product can be had; staff of a branch see how many. */
export class Availability extends define(ProductSection, { type: 'products_widget_availability' }) {
  static css = 'section';

  /**
   * The order of the cases matters: a product both inactive and obsolete reads as no longer
   * available, and branch staff see no figures for either kind.
   */
  #state(product: Product) {
    if (!product.isActive) {
      return html`${status('Item is No Longer Available', 'bad', 'exclamation-circle')}
        <p>Select a substitute item or contact a Torvek branch to identify a suitable alternative.</p>`;
    }
    if (product.isObsolete) return status('Limited Availability', '', 'exclamation-triangle');
    if (user.isLoggedIn && user.isBranch) {
      return html`<div class="figures small">
        ${count(product.locInv, 'My Branch')}${count(product.dcInv, 'My DC')}${count(product.corpInv, 'All Locs')}
      </div>`;
    }
    // Here allDcInv alone decides: 3 gives In Stock and 0 gives Available to Order, whatever
    // locInv or corpInv hold.
    return product.allDcInv > 0 ? status('In Stock', 'good', 'check') : status('Available to Order');
  }

  #openLocations({ itemNo, groupSerial, mfrCtlNo, displayName: name }: Product) {
    void goToAvailability({ itemNo, groupSerial, mfrCtlNo, name }, { force: true });
  }

  protected override show(product: Product) {
    return html`<h3 class="heading">Availability</h3>
      ${this.#state(product)}
      ${
        user.isUldaUser
          ? html`<button type="button" class="button bare" @click=${() => this.#openLocations(product)}>
              View Details
            </button>`
          : nothing
      }`;
  }
}
