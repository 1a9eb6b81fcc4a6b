/*
 * Draws what is known of one branch: its place and opening sign on a map, its contacts and its
 * week. Every component here takes the branch as a setting, and the map hands its own on to the
 * place and the sign. The sign also needs the branch's time zone, fetched by position, and a clock
 * that it moves on itself; whether the branch is open is worked out from these three.
 */
import { lines, mailLink, phoneLink, phoneText } from '../../components/displays/contact';
import { section, specs, type Labelled } from '../../components/displays/labelled';
import { MapView } from '../../components/map/map-view';
import { photo } from '../../components/photo';
import { customerServicePhone } from '../../foundation/settings';
import { bindings, define, Display, element, html, nothing } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { toProperCase } from '../../foundation/text';
import type { Branch } from './branch';
import { areKnown, openingAt, textOf, type Zone } from './hours';
import { zoneAt } from './map-service';

const settings = { branch: null as Branch | null };

/** Where it is. */
class BranchPlace extends define(Display, { type: 'branch_place', settings }) {
  override template() {
    const branch = this.getBranch();
    if (!branch) return nothing;
    const name = [branch.branchID, toProperCase(branch.shipToName)].filter(Boolean).join(' - ');
    return html`<strong>${name}</strong>${lines(branch.address, branch.cityLine)}`;
  }
}

const minute = 60_000;

/** What hangs at the door at this moment; nothing until that is known. */
export class OpenSign extends define(Display, {
  type: 'open_sign',
  settings: { ...settings, zone: null as Zone | null, now: new Date() },
}) {
  static css = 'sign';
  /**
   * Without a branch, a zone or an opening for the day the sign is hidden, rather than saying
   * "closed".
   */
  static bindings = bindings<OpenSign>({ hidden: (me) => !me.#opening });

  get #opening() {
    const [branch, zone] = [this.getBranch(), this.getZone()];
    return branch && zone && openingAt(branch.hours, this.getNow(), zone);
  }

  protected override ready() {
    super.ready();
    // The default date is made once, when the class is defined, so a sign that is made later would
    // start with an old time.
    this.setNow(new Date());
    this.follow(
      () => this.getBranch(),
      (branch) => {
        // The zone of the former branch must not judge the hours of the new one while the answer
        // is awaited.
        this.setZone(null);
        void this.#ask(branch);
      },
    );
    const lookAtTheClock = () => this.#lookAtTheClock();
    const clock = setInterval(lookAtTheClock, minute);
    this.keep(() => clearInterval(clock));
    // It stands still while the device sleeps.
    document.addEventListener('visibilitychange', lookAtTheClock);
    // The document outlives the sign, so the listener has to be taken off with the same function
    // that was added.
    this.keep(() => document.removeEventListener('visibilitychange', lookAtTheClock));
  }

  async #ask(branch: Branch | null) {
    const zone = branch?.point && (await zoneAt(branch.point, new Date()));
    // The branch may have changed during the wait; a late answer for the former one is dropped.
    // Without a position nothing is asked, and the zone stays null.
    if (zone && branch === this.getBranch()) this.setZone(zone);
  }

  #lookAtTheClock() {
    // The last time has to be read before the new one replaces it, or the change of day below
    // would go unnoticed. The day is the device's own, and the old zone stays in use until the new
    // answer comes.
    const [last, now] = [this.getNow(), new Date()];
    this.setNow(now);
    // Summer time may have begun there.
    if (last.getDate() !== now.getDate()) void this.#ask(this.getBranch());
  }

  override template() {
    const opening = this.#opening;
    if (!opening) return nothing;
    if (opening.isOpen)
      return html`<div>Yes, we're<strong class="lit">OPEN</strong></div>
        <div class="end">Today's Hours<strong>${textOf(opening.today)}</strong></div>`;
    return html`<div>Sorry, we're<strong>CLOSED</strong></div>
      ${
        screen.isWide
          ? nothing
          : html`<div class="end">
              For Assistance<br />Call Us 24/7<strong>${phoneLink(customerServicePhone)}</strong>
            </div>`
      }`;
  }
}

/** A branch on the map, with its address and whether it is open. A tap asks for the way. */
export class BranchMap extends define(MapView, {
  type: 'branch_map',
  settings,
  eConfig: { zoomButtons: null, place: element(BranchPlace), sign: element(OpenSign) },
}) {
  static bindings = bindings<BranchMap>({
    places: (me) => {
      const branch = me.getBranch();
      return branch?.point ? [{ ...branch.point, name: branch.branchName }] : [];
    },
    place: { branch: (me) => me.getBranch() },
    sign: { branch: (me) => me.getBranch() },
  });

  protected override ready() {
    super.ready();
    // What is inert takes neither taps nor focus: a tap on the ground goes to the element around
    // it, so the page that listens on the map still hears it.
    this.getGround()!.el.inert = true;
  }
}

/** How to reach it, and who leads it. */
export class BranchPeople extends define(Display, { type: 'branch_people', settings }) {
  static css = 'paper';

  override template() {
    const branch = this.getBranch();
    if (!branch) return nothing;
    const { phone, fax, email, managerName, managerPhoto, managerEmail } = branch;
    // A name, a photo or a mail address is enough for this block; with none of them it is null.
    const manager =
      managerName || managerPhoto || managerEmail
        ? html`<div class="lead">
            ${managerPhoto ? photo(managerPhoto) : nothing}
            <div>
              <div class="name">${managerName}</div>
              ${mailLink(managerEmail)}
            </div>
          </div>`
        : null;
    return html`<section class="section">
        ${lines(
          phone && html`<span class="figure">${phoneLink(phone)}</span>`,
          fax && `${phoneText(fax)} (Fax)`,
          mailLink(email),
        )}
      </section>
      ${section('Branch Manager:', manager)}`;
  }
}

/** When it is open. */
export class BranchHours extends define(Display, { type: 'branch_hours', settings }) {
  static css = 'paper';

  override template() {
    // The week starts with Sunday, but the rows start with Monday and end with Sunday. Without a
    // branch the list is empty, so there is no Sunday and nothing is drawn.
    const [sunday, ...others] = this.getBranch()?.hours ?? [];
    if (!sunday || !areKnown(this.getBranch()!.hours)) return nothing;
    const rows = [...others, sunday].map((day): Labelled => [day.day, textOf(day)]);
    return html`${section('Branch Hours', specs(rows))}`;
  }
}
