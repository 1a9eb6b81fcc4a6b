/*
 * Shows one table of tools with a different mark on each: a number, a text with a warning, a check
 * sign and a 0.
 */
import { html } from '../../foundation/component';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { checked, Tools, warning, type Tool } from './tools';

/**
 * Null opens nothing, so a tap in the sheet leads nowhere.
 */
const page = () => null;
const tools: readonly Tool<object>[] = [
  { text: 'Attachments', mark: () => 2, page },
  { text: 'Costing/Pricing', mark: () => html`(PO)${warning('Low gross profit')}`, page },
  { text: 'Sourcing', mark: () => checked(), page },
  { text: 'VAS', mark: () => 0, page },
];

export default [
  specimen('Tools for a subject', Tools, { subject: {}, tools, width: '100%' }, {}, true),
] satisfies Specimen[];
