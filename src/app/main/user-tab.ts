import { bindings, type Component, create, define, element } from '../../foundation/component';
import { report } from '../../foundation/reactive';
import { Waiting } from '../../components/displays/waiting';
import { NavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';
import { untilFetched } from '../../foundation/until-fetched';
import { firstScreen, isOpen, prepareOthersSoon } from './first-screen';

/** Below the pages that are opened before it has come. */
const atTheBottom = -1;

/** A tab that begins anew with the first page for whoever is signed in. */
export abstract class UserTab extends define(NavContainer, {
  type: 'user_tab',
  eConfig: { disWaiting: element(Waiting, { docked: 'top' as const }) },
}) {
  static bindings = bindings<UserTab>({
    disWaiting: (me) => me.wasSeen && !me.pages.length,
  });

  /** Whose pages it shows; undefined until it has begun. */
  #person: number | null | undefined;

  protected abstract firstPage(): Promise<Component>;

  protected override ready() {
    super.ready();
    // At once: nothing of it is built for the next person first.
    this.keep(user.on('user_changed', () => this.#leave()));
    this.follow(
      () => user.loaded && (firstScreen.stands || isOpen(this)) && user.person !== this.#person,
      (isNeeded) => {
        if (isNeeded) void this.#begin().catch(report);
      },
    );
  }

  /** Nothing stays for the next person. */
  #leave() {
    if (this.#person === undefined || this.#person === user.person) return;
    for (const each of this.pages.toReversed()) each.end();
    this.#person = undefined;
  }

  async #begin() {
    // A tab that came back with the connection may begin anew before it has heard that somebody left.
    this.#leave();
    const person = (this.#person = user.person);
    const isWanted = () => !this.isEnded && person === this.#person;
    const stopWaiting = this.#standIn();
    const page = await untilFetched(() => this.firstPage(), isWanted);
    if (page && isWanted() && !this.#isThere(page)) this.insert(page, atTheBottom);
    else page?.end();
    stopWaiting();
    if (page && isOpen(this)) void prepareOthersSoon();
  }

  /** After a reload, the page that stood beside the first one has brought it along. */
  #isThere(first: Component) {
    const lowest = this.pages.find((each) => !(each instanceof Waiting));
    return lowest?.constructor === first.constructor && lowest.getRoute() === first.getRoute();
  }

  /** Whoever opens another page before the first one has come can go back to where it will stand. */
  #standIn(): () => void {
    let waiting: Waiting | null = null;
    const timer = setTimeout(() => {
      if (!this.isEnded) this.insert((waiting = create(Waiting)), atTheBottom);
    });
    return () => {
      clearTimeout(timer);
      waiting?.end();
    };
  }
}
