/*
 * Offers the tools of an alert: when decides whether one fits, and page or route says where it
 * leads. A page gives a component, or null when there is none to show, and a route gives the hash
 * of an address. The orders behind an alert are found by its control number, which is read
 * according to TYPE_CD.
 */
import { Account } from '../../data/common/account';
import type { Tool } from '../../components/tools/tools';
import { create } from '../../foundation/component';
import { trackEvent } from '../../foundation/analytics';
import { pruneEmpty } from '../../foundation/values';
import { goToLines, goToTransactions, type TransactionQuery } from '../../orders/links';
import { goToCustomer } from '../../snapshot/links';
import { alertService } from '../operations';
import type { Alert } from '../records/alert';
import { AlertDetails } from './alert-details';
import { SupplierProfile } from './supplier-profile';

/**
 * Takes the partner type first and gives the test for when. An alert without a PARTNER_ID fails
 * it, as there would be nobody to look up.
 */
const isOf = (type: string) => (alert: Alert) => !!alert.PARTNER_ID && alert.PARTNER_TYPE === type;

/** What a control number is the number of, by the type of the alert. */
const transactionsBy: Readonly<Record<string, (number: string) => TransactionQuery>> = {
  1: (purchCtlNo) => ({ orderTypeCd: 'PO', purchCtlNo }),
  // TYPE_CD '2' with CTL_NO '55' asks for { orderCtlNo: '55', orderTypeCd: 'O', orderStatus: 'OP'
  // }, to which transactionOf adds the location.
  2: (orderCtlNo) => ({ orderCtlNo, orderTypeCd: 'O', orderStatus: 'OP' }),
  3: (shipperCtlNo) => ({ orderTypeCd: 'SH', shipperCtlNo }),
  4: (orderCtlNo) => ({ orderCtlNo, orderTypeCd: 'Q' }),
};

function transactionOf({ TYPE_CD, TQ_LOC: tqLoc, CTL_NO }: Alert): TransactionQuery {
  // A type that is not in the table still gives a query, by orderCtlNo and without an order type.
  const named = transactionsBy[TYPE_CD] ?? ((orderCtlNo: string) => ({ orderCtlNo }));
  return pruneEmpty({ tqLoc, ...named(CTL_NO) });
}

async function supplierPage({ TQ_LOC, PARTNER_ID }: Alert) {
  const { success, data } = await alertService.supplierProfile({ TQ_LOC, SUP_LOC_NO: PARTNER_ID });
  // An answer without rows still opens the profile, with null as its data; a failed request opens
  // none.
  return success ? create(SupplierProfile, { data: data.rows?.[0] ?? null }) : null;
}

/** Where an alert leads. */
export const alertTools: readonly Tool<Alert>[] = [
  { text: 'Alert Details', page: (alert) => create(AlertDetails, { alert }) },
  {
    text: 'Customer Information',
    when: isOf('C'),
    async page({ TQ_LOC, PARTNER_ID }) {
      trackEvent('Alert/Detail/Customer', [TQ_LOC, PARTNER_ID]);
      // Goes to the customer's own address, so there is no page left to show here and null is
      // returned.
      await goToCustomer(Account.local(TQ_LOC, PARTNER_ID).address, { force: true });
      return null;
    },
  },
  { text: 'Supplier Information', when: isOf('S'), page: supplierPage },
  {
    text: 'View OCN',
    // Compared as a number, so that '1' and '01' both fit. Number and type have to be there
    // because transactionOf builds its query from them.
    when: ({ CATEGORY_CD, CTL_NO, TYPE_CD }) => Number(CATEGORY_CD) === 1 && !!CTL_NO && !!TYPE_CD,
    route: (alert) => goToLines.hash(transactionOf(alert)),
  },
  {
    text: 'Open Orders',
    when: isOf('C'),
    route: ({ TQ_LOC: tqLoc, PARTNER_ID: customerNo, PARTNER_NAME: customerName }) =>
      goToTransactions.hash({ orderTypeCd: 'O', orderStatus: 'OP', customerNo, customerName, tqLoc }),
  },
];
