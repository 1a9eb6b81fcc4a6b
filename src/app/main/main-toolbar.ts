/*
 * Puts the logo and two buttons above the application. What the buttons say, whether they show and
 * where they lead is read from the user and the session, and the buttons wait until the user is
 * loaded.
 */
import { bindings, Container, define, element } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { session, user } from '../../data/session/current';
import { goToLocations } from '../../information/links';
import { goToLocationChoice, goToSignIn, goToSignOut } from '../../components/links';
import { Logo } from './logo';

/** The logo, the location for which staff act, and the way in and out. */
export class MainToolbar extends define(Container, {
  type: 'main_toolbar',
  settings: { docked: 'top' as const },
  eConfig: {
    tqLogo: element(Logo),
    btnLoc: element(Button, {
      icon: 'map-marker-alt',
      kind: 'stacked',
      handler: () =>
        user.isUldaUser ? goToLocationChoice({}, { force: true }) : goToLocations({}, { force: true }),
    }),
    btnSign: element(Button, {
      icon: 'user',
      kind: 'stacked',
      // The way is chosen at the tap, so the same button serves before and after signing in.
      handler: () => (user.isLoggedIn ? goToSignOut : goToSignIn)({}, { force: true }),
    }),
  },
}) {
  static css = 'toolbar';
  static bindings = bindings<MainToolbar>({
    btnLoc: {
      // Without a connection staff keep this button, others lose it.
      when: () => user.loaded && (!session.inOfflineMode || user.isUldaUser),
      // `||` lets an empty id fall back to the word, too.
      text: () => user.currentRollup?.id || 'LOCATIONS',
    },
    btnSign: { when: () => user.loaded, text: () => (user.isLoggedIn ? 'SIGN OUT' : 'SIGN IN') },
  });
}
