import type { Action } from '../../../components/actions';
import { pages } from '../../../components/pages';
import { notice } from '../../../data/request/notice';
import { create } from '../../../foundation/component';
import { order } from '../../current';
import { chooseCustomer } from './choose-customer';
import { currencyAction } from './currency-action';
import { HeaderPage } from './header/header-page';
import { addUnlistedItem } from './unlisted/unlisted-wizard';

const hasBegun = () => !!order.forStaff.orderData.orderCtlNo;

const afterAsking = (title: string, message: string, act: () => unknown) => async () => {
  if (await notice.confirm({ title, message })) await act();
};

/**
 * Whoever comes with another customer to a new tab finds the order there that is open in the one before; and one that
 * was placed stays open after somebody has looked at it, until the next customer comes.
 */
async function setCustomer() {
  const { isTakenOver, orderData } = order.forStaff;
  const { orderCtlNo, shipToCustNo, customerAccount, placedFor } = orderData;
  const begun = `OCN ${orderCtlNo} was begun before for ${customerAccount}, and may be open in another tab.`;
  const message = `${placedFor || begun} Do you want to give it to another customer?`;
  const isAsked = (isTakenOver || !!placedFor) && !!shipToCustNo;
  if (!isAsked || (await notice.confirm({ title: 'Changing Customer', message }))) await chooseCustomer();
}

/** For the next customer people only mean to empty the cart, which "Close OCN" does. */
function deleteOcn() {
  const message = `Are you sure you want to delete this OCN? ${order.forStaff.orderData.placedFor}`.trim();
  const askedAt = Date.now();
  return afterAsking('Delete OCN', message, () => order.deleteOrder({ askedAt }))();
}

function closeOcn() {
  const message = `Are you sure you want to close this OCN? ${order.forStaff.orderData.leftFor}`.trim();
  return afterAsking('Close OCN', message, () => order.closeOrder())();
}

/** What staff can do with the order in their cart. For a binding. */
export const cartActions = (): readonly Action<void>[] => [
  { text: 'Set Customer', icon: 'user-tag', handler: setCustomer },
  {
    text: 'Order Header',
    icon: 'file-alt',
    when: hasBegun,
    disabled: () => order.forStaff.orderData.isNewOrder,
    handler: () => pages.addItemToTab(create(HeaderPage, { order: order.forStaff.orderData })),
  },
  {
    text: 'Delete OCN',
    icon: 'trash-alt',
    kind: 'stop',
    when: hasBegun,
    handler: deleteOcn,
  },
  {
    text: 'Close OCN',
    icon: 'window-close',
    when: () => order.hasOpenOrder(),
    handler: closeOcn,
  },
  { text: 'Add Z-Coded Item', icon: 'plus', handler: addUnlistedItem },
  currencyAction(),
];
