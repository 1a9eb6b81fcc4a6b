import { type Component, define, Display, html, named, nothing } from '../../foundation/component';
import { facts } from '../../components/displays/labelled';
import type { FoundLine, FoundOrder } from './found-orders';
import './history.css';

const line = ({ qtyOrdered, mfrPartNo, unitPrice, qtyShipped, status, shipper }: FoundLine, index: number) =>
  html`<div class="row level" role="row">
    <span class="soft" role="rowheader">${index + 1}</span>
    <span class="end" role="cell">${qtyOrdered}<span class="small soft">${qtyShipped}</span></span>
    <span class="part" role="cell"
      ><span class="code">${mfrPartNo}</span><span class="small soft">${status} ${shipper}</span></span
    >
    <span class="amount" role="cell">${unitPrice}</span>
  </div>`;

const amount = (name: string, value: string, look = '') =>
  html`<div><span>${name}</span><span class=${look}>${value}</span></div>`;

/** One of a customer's own orders. */
export class FoundOrderPage extends define(Display, {
  type: 'order_search_results_detail',
  settings: {
    data: null as FoundOrder | null,
    title: 'Search Results',
    beside: named<Component>('orders'),
  },
}) {
  static css = 'paper scrollable';

  override template(order: FoundOrder | null) {
    if (!order) return nothing;
    return html`<section class="section">
        ${facts([
          ['Ordered:', order.orderDate],
          ['PO #:', order.poNum],
        ])}
      </section>
      <div role="table" aria-label="Lines">
        <div class="headers" role="row">
          <span class="header" role="columnheader"></span>
          <span class="header end" role="columnheader">Qty</span>
          <span class="header" role="columnheader">Part</span>
          <span class="header end" role="columnheader">Price</span>
        </div>
        ${order.lines.map(line)}
      </div>
      <div class="totals">
        ${amount('Shipping:', order.freightPrice)}${amount('Taxes:', order.taxPrice)}${amount(
          'Total:',
          order.totalPrice,
          'figure',
        )}
      </div>`;
  }
}
