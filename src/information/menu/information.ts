import { device } from '../../device/device';
import { session } from '../../data/session/current';
import { Tools } from '../../components/tools/tools';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { companyNotice, webCatalogue } from '../settings';
import { entries } from './entries';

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
    menu: element(Tools, { cls: 'form', subject: entries, tools: entries }),
    btnWebsite: element(Button, {
      text: 'View Full Website',
      kind: 'bare',
      handler: () => location.assign(webCatalogue),
    }),
    footer: element(Imprint),
  },
}) {
  static bindings = bindings<Information>({ btnWebsite: () => !device.isNative });
}
