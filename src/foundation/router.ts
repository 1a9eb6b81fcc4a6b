import { addressBar } from './address-bar';
import { features } from './features';
import { pageShown } from './controls/hidden-page';
import { stayMarked } from './controls/touch';
import type { Component } from './component';
import { report } from './reactive';
import {
  Address,
  type AddressParams,
  type LinkParams,
  type Opened,
  type Route,
  type RouteSteps,
} from './route';

export * from './route';

/** Where the hash stands: the address bar, or a test's own. */
export interface HashPlace {
  /** The number of the current entry in the history. */
  readonly entry: number;
  /** The browser knows none before it. */
  readonly isFirst: boolean;
  /** The hash of the list that opened the current entry's page by itself. */
  readonly list?: string;
  read(): string;
  write(hash: string, replace: boolean, list?: string): void;
  /** Goes to another entry for the application. */
  goTo(entry: number): void;
  /** Takes another step for the person, who may leave the application with it. */
  goOn(step: 1 | -1): void;
  /**
   * Nobody but this person goes back to what is opened from now on; '' stands for guests, to whose pages all may. True
   * when somebody else has left the page with which the application has begun.
   */
  belongTo(person: string): boolean;
  /**
   * Tells when the person has changed it: on the way through the history with the entry that they left, with
   * a link or the keyboard with null.
   */
  listen(changed: (left: number | null) => void): void;
}

/** Shows the pages that the routes open. */
export interface RouterView {
  /**
   * Going back closes something above the pages instead, or gives up what is awaited, or waits. Going forward
   * leaves what is awaited for another page.
   */
  holdsBack(isForward?: boolean): boolean;
  /** Shows that a page is on its way; answers how to end that, once or several times. */
  showAwaited(): () => void;
  /** Shows the page of a route; false when the one that is seen refuses to be left. */
  addItemToTab(page: Component): Promise<unknown>;
  /** Tells the person that a page couldn't be opened, such as without a connection. */
  openingFailed(): unknown;
  /** Stands in for the page with which the application was to begin, where the person can ask for that again. */
  missedPage(hash: string): Promise<Component>;
  /** The page is for others than whoever followed this link. */
  openingRefused(hash: string): unknown;
  /** The innermost page that is seen. */
  readonly visiblePage: Component | null;
  /** The hash that leads to it; null while there is none. */
  readonly visibleRoute: string | null;
  /** This page while it is still there, otherwise another one with this hash. */
  findPage(hash: string, page?: Component): Component | null;
  /** Goes back to a page that is still there. */
  showPage(page: Component): Promise<unknown>;
}

export interface RedirectOptions {
  /** Opens the route again when the hash is already that one. */
  force?: boolean;
  /** Takes the place of the current entry in the history. */
  replace?: boolean;
}

interface Pending {
  /** A hash; for a page without a route, what was tapped. */
  readonly asked: string | Component;
  /** The hash of the page that was seen when it began, until that is left for it; undefined while there is none. */
  from: string | null | undefined;
  /** The application has begun with it: there is no page yet from which somebody could open it again. */
  readonly isFirst: boolean;
  /** The one with which it has begun, where that gave way before it had come. */
  readonly passedLink: string | null;
  /** Nobody has asked for it. */
  readonly opensByItself: boolean;
  /** Whatever had to be loaded is there, and it is being shown. */
  hasCome?: boolean;
  /** The page is for others. */
  isRefused?: boolean;
  /** The page that is seen refused to be left for it. */
  isHeld?: boolean;
  /** Something else stands in its place, where the person can ask for it again. */
  isMissed?: boolean;
  readonly exchanges: boolean | undefined;
  /** Nobody waits for it any more. */
  readonly end?: () => void;
  /** Settles for whoever asked, although it may never come: what they tapped can be tapped again. */
  readonly abandon: () => void;
  opened?: Promise<boolean>;
}

/** What an entry in the history stands for. */
interface Entry {
  readonly page: WeakRef<Component>;
  readonly hash: string;
}

/** Whoever signs in finds pages of their own at the addresses of those that have ended. */
function standsFor(entry: Entry | undefined, page: Component, hash: string) {
  const known = entry?.page.deref();
  return known === page || (entry?.hash === hash && (!known || known.isEnded));
}

/**
 * Opens pages by their hash. Each page has an entry of its own in the browser's history: whoever goes back to a
 * page, whether in the application or with the browser, is at its entry again.
 */
export class Router {
  readonly routes: Route[] = [];
  /** Each needs a route, or following it would just do nothing. */
  #links: Address<any, any>[] = [];
  #hash = '';
  /** One that has just begun stands for nothing yet. */
  #entries: (Entry | undefined)[] = [];
  /** What is being opened; a later one cancels what a before-step still holds up. */
  #opening: Pending | null = null;
  /** The hash of the start hasn't been opened yet. */
  #isStarting = false;
  #first = '';
  #started: Promise<boolean> | null = null;
  #place: HashPlace | null;
  #opensInPlace = false;
  /** Asked when the person walks through the history, and for what the address has to name. */
  view: RouterView | null = null;

  constructor(place: HashPlace | null = null) {
    this.#place = place;
  }

  private get place(): HashPlace {
    return (this.#place ??= addressBar());
  }

  get hash() {
    return this.#hash;
  }

  get #pending() {
    return this.#opening;
  }

  set #pending(next) {
    const before = this.#opening;
    this.#opening = next;
    if (!before || next === before) return;
    before.end?.();
    if (!before.hasCome) before.abandon();
  }

  /** The browser knows what was seen before. */
  get canGoBack() {
    return !this.place.isFirst;
  }

  add(...routes: readonly Route[]) {
    this.routes.push(...routes);
  }

  /**
   * Whose pages are opened from now on. Returns the page with which the application has begun when it is somebody else's,
   * as after a reload or in a tab that the browser has opened again: that one isn't opened for them.
   */
  belongTo(person: string): string | null {
    if (!this.place.belongTo(person)) return null;
    const others = this.#first;
    this.#first = '';
    return others;
  }

  /** Following a link without a route throws. */
  expect(link: Address<any, any>) {
    this.#links.push(link);
  }

  /**
   * Follows the address from now on. The hash with which the page was opened is opened once `ready` has
   * settled, unless the person has gone elsewhere by then.
   */
  start(ready?: Promise<unknown>): Promise<boolean> {
    return this.hold(this.#start(ready));
  }

  /** Nothing opens by itself until this has settled, which may open several pages. */
  hold(opening: Promise<boolean>): Promise<boolean> {
    this.#started ??= opening.finally(() => (this.#started = null));
    return opening;
  }

  async #start(ready?: Promise<unknown>): Promise<boolean> {
    this.#expectFirst();
    this.#isStarting = true;
    this.place.listen((left) => {
      // Until it is known who the person is, they may open little.
      if (this.#isStarting) this.#expectFirst();
      else void (left === null ? this.#follow() : this.#return(left));
    });
    await ready;
    return this.#isStarting && this.#open(this.#first);
  }

  #expectFirst() {
    this.#first = this.place.read();
    this.#conceal(this.#first);
  }

  /** A link or a typed address has begun an entry. */
  async #follow() {
    const { visiblePage: page = null, visibleRoute: hash = null } = this.view ?? {};
    this.#entries.length = this.place.entry;
    // The way back leads to what was seen, not to what was about to open there.
    if (page && hash !== null) this.#entries[this.place.entry - 1] ??= { page: new WeakRef(page), hash };
    // Nobody is asked any more about what they have left.
    this.view?.holdsBack(true);
    await this.#open(this.place.read());
  }

  async #return(left: number) {
    const { view, place } = this;
    const wasOpening = this.#pending;
    const isBack = place.entry < left;
    // Whoever awaits a page on the way through the history, after a reload, or without having asked for it goes on from there.
    const goesOn =
      !isBack || this.exchanges !== undefined || !!(wasOpening?.isFirst || wasOpening?.opensByItself);
    if (view?.holdsBack(goesOn)) {
      // What was about to open has given the address back, or still opens under its own hash.
      if (!wasOpening || this.#pending) place.goTo(left);
      return;
    }
    const { entry } = place;
    let hash = (this.#hash = place.read());
    this.#isStarting = false;
    this.#pending = null;

    const seen = view?.visiblePage;
    const known = this.#entries[entry];
    const page = view?.findPage(hash, known?.page.deref());
    // A page that was left is no stop on the way back, nor is the one that is seen already.
    const isPassed = page ? page === seen && !wasOpening : known && isBack;
    if (seen && isPassed) {
      // At the ends there may be nowhere to go on to; in between, whoever returns finds what was there.
      if (!isBack || place.isFirst) this.#name(seen, view!.visibleRoute ?? hash);
      place.goOn(isBack ? -1 : 1);
    } else if (page) {
      // After a reload a page can lie below the one before it, which ends then.
      if (!isBack) this.#entries[left] = undefined;
      await view!.showPage(page);
      this.followView();
    } else {
      this.#entries[entry] = undefined;
      // A page that opened by itself does so again, from the same list.
      if (place.list && !view?.findPage(place.list)) {
        hash = place.list;
        place.write(hash, true);
      }
      const opening = this.#open(hash, !known);
      const pending = this.#opening;
      await opening;
      if (place.entry !== entry) return;
      // Nor is what belongs to whoever was signed in before.
      if (isBack && pending?.isRefused) place.goOn(-1);
      if (!pending?.isHeld) return;
      // The entry still leads where it did.
      this.#entries[entry] = undefined;
      place.write(hash, true);
      place.goTo(left);
    }
  }

  /**
   * While somebody on the way through the history waits for a page: whether it takes the place of the one that is
   * seen, or stands on top of it as before.
   */
  get exchanges() {
    return this.#pending?.exchanges;
  }

  /** Another page has taken the place of this one: whoever goes back to it opens it again. */
  forget(page: Component) {
    this.#entries = this.#entries.map((each) => (each?.page.deref() === page ? undefined : each));
  }

  /** Opens a page by its hash; false when no route leads there or it may not be opened. */
  async redirectTo(hash: string, { force = false, replace = false }: RedirectOptions = {}): Promise<boolean> {
    if (!force && this.#isSeen(hash)) {
      this.#isStarting = false;
      this.#pending = null;
      this.followView();
      return true;
    }
    if (hash !== this.#hash && !this.#isSecret(hash)) this.#begin(hash, replace);
    return stayMarked(this.#open(hash));
  }

  /** What opens by itself stands for the page that is seen, too: nobody goes back to that alone. */
  openInPlace(open: () => void) {
    this.#opensInPlace = true;
    try {
      open();
    } finally {
      this.#opensInPlace = false;
    }
  }

  #isSeen(hash: string) {
    return hash === (this.view ? this.view.visibleRoute : this.#hash);
  }

  /** The person goes to another page, and the browser's back button leads here again. */
  leavePlace() {
    this.#isStarting = false;
    if (this.#pending?.hasCome) this.#pending.from = null;
    else this.#giveUp();
    if (this.#entries[this.place.entry]) this.#begin(this.#hash, false);
  }

  /** The link with which the application has begun, where somebody opens another page before it has come. */
  get passedLink(): string | null {
    return this.#pending?.passedLink ?? null;
  }

  /** Settles once nothing is about to open any more; null when nothing is. */
  get opened(): Promise<unknown> | null {
    return this.#pending ? Promise.resolve(this.#pending.opened) : this.#started;
  }

  /** Whoever goes back gives up what is about to open; false when nothing was, or nobody had asked for it. */
  giveUp(): boolean {
    if (!this.#pending || this.#pending.hasCome) return false;
    const { opensByItself } = this.#pending;
    this.#giveUp();
    return !opensByItself;
  }

  /** What is awaited comes too late, and the address is again that of the page that is seen. */
  #giveUp() {
    if (!this.#pending) return;
    this.#pending = null;
    this.followView();
  }

  /** Another page is seen: the history goes back to its entry, or the current one stands for it from now on. */
  followView() {
    const { visiblePage: page = null, visibleRoute: hash = null } = this.view ?? {};
    // The address belongs to what is being opened, unless the person goes elsewhere meanwhile.
    if (!page || hash === null || this.#isStarting) return;
    // The first page of all comes while a link from outside is still opening above it.
    if (this.#pending && this.#pending.from === undefined) this.#pending.from = hash;
    if (hash === this.#pending?.from) return;
    if (hash !== this.#hash) this.#pending = null;
    const { place } = this;
    const known = this.#entries[place.entry];
    if (known && known.page.deref() !== page) {
      const entry = this.#entries.findLastIndex((each) => standsFor(each, page, hash));
      if (entry >= 0) {
        place.goTo(entry);
        // The address there may never have opened.
        place.write(hash, true);
      }
    }
    this.#name(page, hash);
  }

  /** The current entry stands for this page from now on. */
  #name(page: Component, hash: string) {
    this.#entries[this.place.entry] = { page: new WeakRef(page), hash };
    if (hash !== this.#hash) this.place.write(hash, true);
    this.#hash = hash;
  }

  /** An entry for what comes next. */
  #begin(hash: string, replace: boolean) {
    const list = this.#opensInPlace ? this.#hash : undefined;
    this.#hash = hash;
    this.place.write(hash, replace || this.#opensInPlace, list);
    this.#entries.length = this.place.entry;
  }

  #isSecret(hash: string) {
    return this.routes.some((each) => each.steps.isSecret && each.match(hash));
  }

  #conceal(hash: string) {
    if (this.#isSecret(hash)) this.place.write('', true);
  }

  async #open(hash: string, exchanges?: boolean): Promise<boolean> {
    let asked: Pending | null = null;
    const open = (pending: Pending) => {
      asked = pending;
      this.#isStarting = false;
      this.#conceal(hash);
      this.#hash = this.#isSecret(hash) ? '' : hash;
      return this.#openFirst(hash, pending);
    };
    const isOpened = await this.#await(hash, open, exchanges);
    // On the way through the history, it is passed by.
    if (exchanges === undefined && (asked as Pending | null)?.isRefused && !this.#pending)
      void this.view?.openingRefused(hash);
    return isOpened;
  }

  /** Opens a page without a route for a component that was tapped. */
  async open(tapped: Component, page: () => Opened | Promise<Opened>): Promise<boolean> {
    if (this.#pending?.asked !== tapped) this.#giveUp();
    return this.#await(tapped, (pending) => this.#attempt(pending, () => this.#show(page(), pending)));
  }

  async #await(
    asked: string | Component,
    open: (pending: Pending) => Promise<boolean>,
    exchanges?: boolean,
  ): Promise<boolean> {
    // The second half of a double tap.
    if (this.#pending?.asked === asked && !this.#pending.isMissed) return this.#pending.opened!;
    const from = this.view?.visibleRoute ?? undefined;
    let abandon = () => {};
    const abandoned = new Promise<boolean>((settle) => (abandon = () => settle(false)));
    // Whoever is asked who they are isn't disturbed.
    const end = pageShown() ? undefined : this.view?.showAwaited();
    // One can lead to another.
    const before = this.#pending?.isFirst ? this.#pending : null;
    const isFirst = this.#isStarting || !!before?.hasCome;
    const passedLink = before && !before.hasCome && typeof before.asked === 'string' ? before.asked : null;
    const opensByItself = this.#opensInPlace;
    const pending: Pending = { asked, from, end, abandon, exchanges, isFirst, passedLink, opensByItself };
    this.#pending = pending;
    pending.opened = Promise.race([open(pending), abandoned]);
    try {
      return await pending.opened;
    } finally {
      if (this.#pending === pending) {
        this.#pending = null;
        // A refused hash names nothing, and what only floats above the page isn't one.
        this.followView();
      }
    }
  }

  async #openFirst(hash: string, pending: Pending): Promise<boolean> {
    if (pageShown()) {
      await pageShown();
      if (this.#pending !== pending) return false;
    }
    const isKnown = this.routes.some((each) => each.match(hash));
    if (!isKnown && !(await this.#attempt(pending, features))) return false;
    if (this.#pending !== pending) return false;
    for (const each of this.routes) {
      const params = each.match(hash);
      if (!params) continue;
      const { steps } = each;
      let mayOpen = false;
      const decide = async () => {
        const answer = steps.before?.(params);
        pending.isRefused = answer === false;
        mayOpen = (await answer) !== false;
      };
      await this.#attempt(pending, decide);
      if (!mayOpen || this.#pending !== pending) return false;
      return this.#attempt(pending, () =>
        this.#show(steps.page ? steps.page(params) : () => steps.open(params), pending),
      );
    }
    const lost = this.#links.find((each) => each.match(hash));
    if (lost) throw new Error(`No route opens the link "${lost.pattern}"`);
    return false;
  }

  /** Whoever has opened another page, or doesn't see any more what was tapped, has gone elsewhere. */
  #isWanted(pending: Pending): boolean {
    const { asked } = pending;
    return this.#pending === pending && (typeof asked === 'string' || asked.isShown);
  }

  async #show(opened: Opened | Promise<Opened>, pending: Pending) {
    const { asked, isFirst } = pending;
    let page = await opened;
    if (page === undefined && isFirst && typeof asked === 'string') {
      page = await this.view?.missedPage(asked);
      pending.isMissed = true;
    }
    if (!this.#isWanted(pending)) {
      if (page && typeof page === 'object') page.end();
      return;
    }
    pending.hasCome = true;
    const showing = this.#bring(page);
    pending.end?.();
    pending.isHeld = (await showing) === false && typeof page !== 'string';
  }

  #bring(page: Opened) {
    if (typeof page === 'function') return page();
    if (typeof page === 'string') return this.redirectTo(page, { force: true, replace: true });
    return page && this.view?.addItemToTab(page);
  }

  /** When it fails, the person hears of it, unless they have gone elsewhere. */
  async #attempt(pending: Pending, open: () => unknown): Promise<boolean> {
    try {
      await open();
      return true;
    } catch (error) {
      report(error);
      if (this.#isWanted(pending)) this.view?.openingFailed();
      return false;
    }
  }
}

export const router = new Router();

/** A link that needs nothing can be called without anything. */
type Given<Params> = {} extends Params ? [params?: Params] : [params: Params];

/** Opens a page from anywhere. */
export interface Link<Pattern extends string = string, Query = {}> {
  (...given: [...Given<LinkParams<Pattern, Query>>, options?: RedirectOptions]): Promise<boolean>;
  /** The hash that it opens. */
  readonly hash: (...given: Given<LinkParams<Pattern, Query>>) => string;
  readonly address: Address<Pattern, Query>;
}

/** What the page of a link receives: `AddressOf<typeof goToOrder>`. */
export type AddressOf<Each> =
  Each extends Link<infer Pattern, infer Query> ? AddressParams<Pattern, Query> : never;

/** A link that can't work throws here: otherwise it would just do nothing. */
const isTrial = import.meta.env.DEV || import.meta.env.VITE_SIMULATED_DEVICE === 'on';

/**
 * A page's address, by which others open it: `link('orders/:orderNo')`, with segments that may be missing
 * `link('orders/:orderNo/:lineNo?')`, with a query by an example for the compiler
 * `link('orders', {} as OrdersQuery)`, where lists must stand: `{ states: [] } as OrdersQuery`. The feature's
 * `index.ts` says what it opens: `route(goToOrders, …)`.
 */
export function link<const Pattern extends string, Query extends object = {}>(
  pattern: Pattern,
  query?: Query,
): Link<Pattern, Query> {
  const address = new Address<Pattern, Query>(pattern, query ?? null);
  if (isTrial) router.expect(address);
  const hash = (params = {} as LinkParams<Pattern, Query>) => address.write(params);
  const open = (params?: LinkParams<Pattern, Query>, options?: RedirectOptions) => {
    const to = hash(params);
    if (isTrial && !address.match(to)) throw new Error(`The link "${pattern}" lacks a value: "${to}"`);
    return router.redirectTo(to, options);
  };
  return Object.assign(open, { hash, address }) as unknown as Link<Pattern, Query>;
}

/** What a link opens; without one, the pattern of an address that is only known as text. */
export function route<const Pattern extends string, Query = {}>(
  of: Pattern | Link<Pattern, Query>,
  steps: RouteSteps<AddressParams<Pattern, Query>>,
): Route {
  const address = typeof of === 'string' ? new Address(of, {}) : of.address;
  return { match: (hash) => address.match(hash), steps };
}
