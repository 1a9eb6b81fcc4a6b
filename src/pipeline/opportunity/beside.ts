import { ElementConfig } from '../../foundation/component';
import type { OpportunityView } from './opportunity-view';

/** The opportunity to which a page belongs. */
export const besideOpportunity = (projectNo: string) =>
  new ElementConfig<OpportunityView>('opportunity_view', { projectNo });
