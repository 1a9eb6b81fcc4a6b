import { operation } from '../request/operation';
import { service } from '../request/service';

export const torvekMobileNotification = service({
  getNotifications: operation({ name: 'TorvekMobileNotification.Notifications', rights: ['loggedIn'] }),
});
