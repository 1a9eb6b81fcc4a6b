import { order } from '../../components/order';
import { goToCreateOpportunity } from '../../pipeline/links';
import { goToProducts } from '../../products/links';
import type { Lead } from '../records/lead';

/** Begins a quote or an order for the customer that a lead has become. */
export async function quoteFor({ CUSTOMER_LOC, CUSTOMER_NO }: Lead) {
  const { success } = await order.orderFor({ tqLoc: CUSTOMER_LOC, customerNo: CUSTOMER_NO });
  if (success) await goToProducts({}, { force: true });
}

/** Begins an opportunity with what is known of the lead. */
export function opportunityFor(lead: Lead) {
  const { CUSTOMER_LOC, CUSTOMER_NO, INDUSTRY_CD, PROJECT_EXPENSE_CD } = lead;
  return goToCreateOpportunity({
    TQ_LOC: CUSTOMER_LOC,
    CUSTOMER_NUMBER: CUSTOMER_LOC + CUSTOMER_NO,
    PROJECT_TYPE_CD: 'B',
    INDUSTRY: INDUSTRY_CD,
    PROJECT_EXPENSE_TYPE: PROJECT_EXPENSE_CD,
    ASSOCIATIONS: JSON.stringify([
      ...lead.MANUFACTURERS.rows.map(({ key, name }) => ({ MFR_CTL_NO: key, MFR_NAME: name })),
      ...lead.PRODUCT_GROUPS.rows.map(({ key, name }) => ({
        PRODUCT_GROUP_NO: key,
        PRODUCT_GROUP_DESC: name,
      })),
    ]),
  });
}
