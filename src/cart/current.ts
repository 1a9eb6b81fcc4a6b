/*
 * Runs on import: the code lists join the valid codes, then the shared order is built.
 */
import { validCodes } from '../data/code-lists/valid-codes';
import { signIn, user } from '../data/session/current';
import { Order } from './order';
import { orderCodeLists } from './staff/order/code-lists';

validCodes.addStore(orderCodeLists);

/** The one order of the page. */
export const order = new Order(user, signIn.number > 1);
