import * as server from '../session/operations';
import { service } from '../request/service';

export const torvekMobileNotification = service({
  getNotifications: server.notifications,
});
