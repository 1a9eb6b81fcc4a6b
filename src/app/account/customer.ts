import { user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';

/** The customer who is signed in. */
export const customer = () => (user.userData instanceof TqCom ? user.userData : null);

/** Whoever has just registered may order before there is an account. */
export const accountTitle = (known: TqCom | null) =>
  known?.customerName ? `Account: ${known.customerName}` : 'No customer account yet';
