import { leavePage } from '../../../components/navigation';
import { pages } from '../../../components/pages';
import { CustomerSearchList } from '../../../customers/search/search-list';
import { bound, create } from '../../../foundation/component';
import { order } from '../../current';

/** Lets staff find the customer for whom they order; `chosen` is called once that is settled. */
export function chooseCustomer(chosen?: () => unknown) {
  const page: CustomerSearchList = create(CustomerSearchList, {
    title: 'Select Customer',
    subTitle: bound(() => {
      const { orderCtlNo } = order.forStaff.orderData;
      return orderCtlNo && `OCN ${orderCtlNo}`;
    }),
    open: async ({ TQ_LOC, CUSTOMER_NO }) => {
      if (!(await order.setOrderCustomer(TQ_LOC, CUSTOMER_NO)).success) return;
      // Another page takes its place at once.
      await leavePage(page, !chosen);
      chosen?.();
    },
  });
  return pages.addItemToTab(page);
}
