import { operation } from '../request/operation';
import { service } from '../request/service';
import type { SignInReply } from '../session/sign-in-reply';

export const authentication = service({
  login: operation({
    name: 'authentication.login',
    reply: {} as SignInReply,
  }),
  logout: operation({ name: 'authentication.logout' }),
  /** Lets a customer act for another of their accounts. */
  switchAccount: operation({ name: 'authentication.switch', reply: {} as SignInReply }),
});
