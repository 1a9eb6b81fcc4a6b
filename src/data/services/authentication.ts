import { service } from '../request/service';
import * as server from '../session/operations';

export const authentication = service({
  login: server.login,
  logout: server.logout,
  /** Lets a customer act for another of their accounts. */
  switchAccount: server.switchAccount,
});
