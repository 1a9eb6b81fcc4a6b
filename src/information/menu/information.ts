import { device } from '../../device/device';
import { session, user } from '../../data/session/current';
import { unnoticed } from '../../data/session/silent';
import { phoneLink } from '../../components/displays/contact';
import { accountKey } from '../../components/navigation';
import { Tools } from '../../components/tools/tools';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { customerServicePhone } from '../../foundation/settings';
import { screen } from '../../foundation/screen';
import { companyNotice, webCatalogue } from '../settings';
import { entries, maySave } from './entries';

/** Whom to call, where the menu stands beside the pages. */
class Help extends define(Display, { type: 'information_help' }) {
  static css = 'section';
  override template() {
    return html`For Assistance or to order call
      <div><b>Call 24/7</b></div>
      <div>${phoneLink(customerServicePhone)}</div>`;
  }
}

/** Whose application it is, and which. */
class Imprint extends define(Display, { type: 'imprint', settings: { docked: 'bottom' as const } }) {
  static css = 'version';

  override template() {
    const { version } = session;
    return html`${companyNotice.replace('{year}', String(new Date().getFullYear()))}
    ${version ? html`<div>Version: ${version}</div>` : nothing}`;
  }
}

/** What the company tells and offers guests and customers, and how to reach it. */
export class Information extends define(Container, {
  type: 'information',
  settings: { title: 'Information', scrollable: true },
  eConfig: {
    help: element(Help),
    menu: element(Tools, { cls: 'form', subject: entries, tools: entries }),
    btnWebsite: element(Button, {
      text: 'View Full Website',
      kind: 'bare',
      handler: () => location.assign(webCatalogue),
    }),
    footer: element(Imprint),
  },
}) {
  static bindings = bindings<Information>({
    help: () => screen.isWide,
    btnWebsite: () => !device.isNative,
  });

  protected override ready() {
    super.ready();
    // How many savings wait for customers doesn't come with their sign-in.
    const renew = () => void (maySave() && user.loadNotifications(unnoticed));
    this.onSeen(renew);
    // Where the menu stands beside the page on which they choose another account, it is seen all the time.
    this.followChange(accountKey, () => this.isShown && renew());
  }
}
