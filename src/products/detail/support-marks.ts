import { html, nothing } from '../../foundation/component';
import type { Product } from '../records/product';
import './support-marks.css';

const cost = html` <span class="sss cost" title="Cost through supplier sales support">SSS</span>`;
const opportunities = html` <span class="sss" title="Supplier sales support opportunities">SSS</span>`;

/** Whether the supplier supports the sale: a green mark for the cost, a plain one for opportunities. */
export const supportMarks = ({ hasCostSourceSSS, hasOpportunitySSS }: Product) =>
  hasCostSourceSSS || hasOpportunitySSS
    ? html`${hasCostSourceSSS ? cost : nothing}${hasOpportunitySSS ? opportunities : nothing}`
    : nothing;
