import { bindings, type Component, create, define, element } from '../../foundation/component';
import { report } from '../../foundation/reactive';
import { Waiting } from '../../components/displays/waiting';
import { NavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';
import { untilFetched } from '../../foundation/until-fetched';
import { firstScreen, isOpen } from './first-screen';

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

  /** Whose pages it shows; undefined until that is known. */
  #person: number | null | undefined;

  protected abstract firstPage(): Promise<Component>;

  protected override ready() {
    super.ready();
    this.follow(
      () => (user.loaded && this.#isWanted ? user.person : undefined),
      (person) => void this.#begin(person).catch(report),
    );
  }

  get #isWanted() {
    return this.#person !== undefined || firstScreen.stands || isOpen(this);
  }

  async #begin(person: number | null | undefined) {
    const before = this.#person;
    if (person === before) return;
    this.#person = person;
    if (before !== undefined) for (const each of this.pages.toReversed()) each.end();
    const isWanted = () => !this.isEnded && person === this.#person;
    const stopWaiting = this.#standIn();
    const page = await untilFetched(() => this.firstPage(), isWanted);
    if (page && isWanted() && !this.#isThere(page)) this.insert(page, atTheBottom);
    else page?.end();
    stopWaiting();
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
