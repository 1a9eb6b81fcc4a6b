/*
 * Offers the session's `notifications` operation to callers as a service.
 */
import { service } from '../request/service';
import * as server from '../session/operations';

export const torvekMobileNotification = service({
  getNotifications: server.notifications,
});
