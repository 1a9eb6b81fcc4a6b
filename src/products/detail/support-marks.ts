import { html, nothing } from '../../foundation/component';
import type { Product } from '../records/product';

/** Whether the supplier supports the sale: a green mark for the cost, a plain one for opportunities. */
export const supportMarks = ({ hasCostSourceSSS, hasOpportunitySSS }: Product) =>
  html`${
    hasCostSourceSSS
      ? html` <span class="sss cost" title="Cost through supplier sales support">SSS</span>`
      : nothing
  }${
    hasOpportunitySSS
      ? html` <span class="sss" title="Supplier sales support opportunities">SSS</span>`
      : nothing
  }`;
