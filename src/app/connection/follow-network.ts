import { device } from '../../device/device';
import { MODE } from '../../data/constants';
import { session, signIn } from '../../data/session/current';

/** Takes note of whether there is a connection now. */
export function noteNetwork() {
  const { isOnline } = device.network;
  session.isOnline = isOnline;
  document.body.classList.toggle('network-offline', !isOnline);
  if (isOnline) signIn.timer.start();
  else signIn.timer.end();
}

/** The application begins in the mode that its connection allows; changes of it are up to `Connection`. */
export function followNetwork(): () => void {
  session.currentMode = device.network.isOnline ? MODE.ONLINE : MODE.OFFLINE;
  noteNetwork();
  return device.network.watch(() => {
    // A device that wakes up may tell of its connection first.
    signIn.timer.look();
    noteNetwork();
    if (session.isOnline) void signIn.place.tellMissed();
  });
}
