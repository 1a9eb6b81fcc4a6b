/*
 * Lays out the map, contacts and hours of one branch, with buttons for directions and contact. On
 * a narrow screen the part setting decides which of the three is seen, and the option bar changes
 * it; on a wide screen the bar is gone and all parts show together. A tap on the map and the
 * directions button lead to the same method, which looks for a position first on a native device.
 */
import { dialled } from '../../components/displays/contact';
import { device } from '../../device/device';
import { positionOf, showDirections, showOnMap } from '../../components/directions';
import { unlessLeft } from '../../components/unless-left';
import { bindings, Bound, Container, define, element } from '../../foundation/component';
import { Button, Footer, OptionBar } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import type { Branch } from './branch';
import { BranchHours, BranchMap, BranchPeople } from './branch-displays';
import './branch-page.css';
import { areKnown } from './hours';

const open = (address: string) => void device.browser.open(address, { isSystem: true });

/** Where a branch is, how to reach it and when it is open: one after the other, or at once where there is room. */
export class BranchPage extends define(Container, {
  type: 'branchdetail',
  settings: { layout: 'column', scrollable: true, branch: null as Branch | null, part: 'map' as unknown },
  eConfig: {
    parts: element(OptionBar, { docked: 'top' }),
    map: element(BranchMap, { flex: 1 }),
    more: element(Container, { cls: 'branch-more' }),
    people: element(BranchPeople),
    hours: element(BranchHours),
    footer: element(Footer),
    btnContact: element(Button),
    btnDirections: element(Button, { kind: 'go' }),
  },
  eLayout: [
    'parts',
    'map',
    { name: 'more', children: ['people', 'hours'] },
    { name: 'footer', children: ['btnContact', 'btnDirections'] },
  ],
}) {
  static css = 'paper';
  static bindings = bindings<BranchPage>({
    title: (me) => `${me.getBranch()?.branchName}${screen.isWide ? '' : ' Branch'}`,
    parts: {
      when: () => !screen.isWide,
      options: (me) => me.#parts,
      value: new Bound<unknown, BranchPage>(
        (me) => me.getPart(),
        (part, me) => me.setPart(part),
      ),
    },
    map: { branch: (me) => me.getBranch(), hidden: (me) => !me.#shows('map') },
    people: { branch: (me) => me.getBranch(), hidden: (me) => !me.#shows('contacts') },
    hours: { branch: (me) => me.getBranch(), hidden: (me) => !me.#shows('hours') },
    footer: { hidden: (me) => !screen.isWide && me.getPart() === 'hours' },
    btnDirections: {
      text: () => (screen.isWide ? 'Directions' : 'Get Directions'),
      // On a narrow screen each button belongs to one part, directions to the map and contact to
      // the contacts. With the hours neither would be left, which is why the footer hides there.
      hidden: (me) => !me.#shows('map'),
      handler: (me) => () => me.showWay(),
    },
    btnContact: {
      text: () => (screen.isWide ? 'Contact' : 'Contact Branch'),
      // On a wide screen both buttons stand together and only directions keeps 'go'; on a narrow
      // one contact stands alone and takes it.
      kind: () => (screen.isWide ? null : 'go'),
      hidden: (me) => !me.#shows('contacts'),
      handler: (me) => () => me.contact(),
    },
  });

  protected override ready() {
    super.ready();
    this.listen(this.getMap()!.el, 'click', ({ target }) => {
      // Its sign has a telephone number to call.
      if (!(target as Element).closest('a')) void this.showWay();
    });
  }

  get #parts() {
    // Needs a branch, as the hours are read from it without a check for null. The third option is
    // there only when the hours are known.
    return [
      { value: 'map', text: 'Map' },
      { value: 'contacts', text: 'Contacts' },
      ...(areKnown(this.getBranch()!.hours) ? [{ value: 'hours', text: 'Hours' }] : []),
    ];
  }

  #shows(part: string) {
    return screen.isWide || this.getPart() === part;
  }

  /** Shows the way to the branch, on a device in its maps application. */
  async showWay() {
    const { address, city, state, zip, postalCode } = this.getBranch()!;
    const place = [address, city, state, zip || postalCode].join(', ');
    if (!device.isNative) return showOnMap(place);
    // A position that isn't found gives way to the written address. Nothing comes back when the
    // wait was given up, and then no map may open.
    const destination = await unlessLeft(positionOf(place).then((found) => found ?? place));
    if (destination) await showDirections(destination);
  }

  /** A telephone calls, a tablet writes. */
  contact() {
    const { phone, email } = this.getBranch()!;
    open(screen.isPhone ? `tel:${dialled(phone)}` : `mailto:${email}`);
  }
}
