import { user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';

/** The customer who is signed in. */
export const customer = () => (user.userData instanceof TqCom ? user.userData : null);
