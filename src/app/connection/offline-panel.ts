/*
 * Builds the panel that stands while there is no connection: a bar with the logo, a message and
 * the buttons. It decides nothing itself: the buttons fire events, and whoever created the panel
 * listens and calls `leave` when it may go. Until then it refuses to be hidden.
 */
import { bindings, define, Display, element, html, Panel } from '../../foundation/component';
import { Button, Footer, icon, logo, Toolbar } from '../../foundation/controls';
import { mobileSite } from '../../foundation/settings';
import './offline-panel.css';

/**
 * `Logo` is declared further down, which works because `ready` runs for an instance and not while
 * the module loads.
 */
class Bar extends define(Toolbar, { type: 'offline_bar' }) {
  protected override ready() {
    super.ready();
    this.add(Logo);
  }
}

class Logo extends define(Display, { type: 'offline_logo' }) {
  override template() {
    return logo();
  }
}

class Message extends define(Display, { type: 'offline_message' }) {
  override template() {
    return html`${icon('wifi')}
      <h1>No Connection<br />to Torvek Industries</h1>
      <p>
        You have lost your connection to the network or you are connected to a network with no access to
        Torvek Industries.<br />Please verify that you can access ${mobileSite} then retry to reconnect.
      </p>`;
  }
}

/** Covers everything while there is no connection. Fires "retry" and "login". */
export class NoDataConnection extends define(Panel, {
  type: 'nodataconnection',
  settings: {
    edge: 'bottom' as const,
    title: 'No Connection',
    destroyOnHide: true,
    hideOnMaskTap: false,
    /** The device holds what somebody can work with. */
    allowOfflineLogin: false,
  },
  events: {} as {
    retry: [];
    login: [];
  },
  eConfig: {
    bar: element(Bar),
    message: element(Message),
    footer: element(Footer),
    btnRetry: element(Button, { text: 'Retry', kind: 'go' }),
    btnLogin: element(Button, { text: 'Login' }),
  },
  eLayout: ['bar', 'message', { name: 'footer', children: ['btnLogin', 'btnRetry'] }],
}) {
  /**
   * Login is there only while `allowOfflineLogin` holds; Retry is there in either case.
   */
  static bindings = bindings<NoDataConnection>({
    btnRetry: { handler: (me) => () => me.fire('retry') },
    btnLogin: { when: (me) => me.getAllowOfflineLogin(), handler: (me) => () => me.fire('login') },
  });

  /**
   * The answer to "beforehide": false refuses. Only `leave` sets it, and nothing sets it back.
   */
  #isLeaving = false;

  protected override ready() {
    super.ready();
    // Only a connection or a sign-in leads away from here, no key.
    this.on('beforehide', () => this.#isLeaving);
  }

  /**
   * The flag has to be set before `hide`, which would be refused otherwise. With `destroyOnHide`
   * the panel isn't used again afterwards.
   */
  leave() {
    this.#isLeaving = true;
    this.hide();
  }
}
