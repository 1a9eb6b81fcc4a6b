import { user } from '../data/session/current';
import { device } from '../device/device';
import { router } from '../foundation/router';

/** Whoever took a picture behind which the system ended the application is led back to where it is wanted. */
export function returnToPicture() {
  const missed = device.camera?.missed;
  if (missed && missed.person === user.userId) void router.redirectTo(missed.page);
}
