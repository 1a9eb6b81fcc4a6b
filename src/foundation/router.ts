import { addressBar } from './address-bar';
import { stayMarked } from './controls/touch';
import { fromQueryString, toQueryString } from './query-string';

type Names<Pattern extends string> = Pattern extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer More}`
    ? Name | Names<More>
    : Rest
  : never;

export type Query = Record<string, unknown>;

const segmentsOf = (pattern: string) => pattern.replace(/:query$/, '');
const names = /:(\w+)/g;

/** The hash of a pattern: what it doesn't name is the query. */
export function hashOf(pattern: string, params: object): string {
  const query: Record<string, unknown> = { ...params };
  const segments = segmentsOf(pattern);
  const path = segments.replace(names, (_, name: string) => {
    const { [name]: value } = query;
    delete query[name];
    return encodeURIComponent((value ?? '') as string);
  });
  const text = segments === pattern ? '' : toQueryString(query);
  return text ? `${path}?${text}` : path;
}

/** What stands in a hash: a text for each named segment, and the members of the query. */
export type RouteParams<Pattern extends string> = {
  readonly [Name in Names<Pattern extends `${infer Path}:query` ? Path : Pattern>]: string;
} & (Pattern extends `${string}:query` ? { readonly query: Query } : {});

export interface RouteSteps<Params> {
  /** Answers false, or a promise that fails, where the route may not be opened. */
  before?(params: Params): unknown;
  open(params: Params): unknown;
  /** Its hash holds a secret, which leaves the address before anything else can read it there. */
  readonly isSecret?: boolean;
}

/** What opens for hashes of a pattern such as "orders/lines/:id:query". */
export class Route<Pattern extends string = string> {
  readonly #names: readonly string[];
  readonly #matcher: RegExp;

  constructor(
    readonly pattern: Pattern,
    readonly steps: RouteSteps<RouteParams<Pattern>>,
  ) {
    const segments = segmentsOf(pattern);
    this.#names = Array.from(segments.matchAll(names), ([, name]) => name!);
    const path = segments.replace(names, '([^/?]+)');
    this.#matcher = new RegExp(`^${path}${segments === pattern ? '' : String.raw`(?:\?([\w%=&]*))?`}$`);
  }

  match(hash: string): RouteParams<Pattern> | null {
    const found = this.#matcher.exec(hash);
    if (!found) return null;
    const params: Record<string, unknown> = {};
    try {
      this.#names.forEach((name, index) => (params[name] = decodeURIComponent(found[index + 1]!)));
    } catch {
      return null;
    }
    if (this.pattern.endsWith(':query')) params.query = fromQueryString(found[this.#names.length + 1] ?? '');
    return params as RouteParams<Pattern>;
  }
}

export const route = <Pattern extends string>(pattern: Pattern, steps: RouteSteps<RouteParams<Pattern>>) =>
  new Route(pattern, steps);

/** Where the hash stands: the address bar, or a test's own. */
export interface HashPlace {
  read(): string;
  write(hash: string, replace: boolean): void;
  /**
   * Tells when the person has changed it. On the way through the history it comes with what goes on to the next
   * entry; with a link or the keyboard that is null.
   */
  listen(changed: (goOn: (() => void) | null) => void): void;
}

/** Shows the pages that the routes open. */
export interface RouterView {
  /** Going back closes something above the pages instead, or waits. */
  holdsBack(): boolean;
  /** Shows a page that was opened before and is still there; false without one. */
  returnTo(hash: string): Promise<boolean>;
  /** The hash of the page that is seen; null while none has one. */
  readonly visibleRoute: string | null;
}

export interface RedirectOptions {
  /** Opens the route again when the hash is already that one. */
  force?: boolean;
  /** Takes the place of the current entry in the history. */
  replace?: boolean;
}

export class Router {
  #routes: Route[] = [];
  #hash = '';
  /** The same as the address shows it, which writes some characters in its own way. */
  #shown = '';
  /** Told apart from a later one, which cancels what a before-step still holds up. */
  #pending: object | null = null;
  /** The hash of the start hasn't been opened yet. */
  #isStarting = false;
  #place: HashPlace | null;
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

  add(...routes: readonly Route<any>[]) {
    this.#routes.push(...routes);
  }

  /**
   * Follows the address from now on. The hash with which the page was opened is opened once `ready` has
   * settled, unless the person has gone elsewhere by then.
   */
  async start(ready?: Promise<unknown>): Promise<boolean> {
    const first = this.place.read();
    this.#conceal(first);
    this.#isStarting = true;
    this.place.listen((goOn) => {
      const hash = this.place.read();
      void (goOn ? this.#return(hash, goOn) : this.#open(hash));
    });
    await ready;
    return this.#isStarting && this.#open(first);
  }

  async #return(hash: string, goOn: () => void) {
    const { view } = this;
    const before = this.#hash;
    const isHeld = view?.holdsBack();
    // Going back inside the application leaves several entries that name the same page.
    if (hash === this.#shown && !isHeld) return goOn();
    this.#isStarting = false;
    this.#hash = hash;
    this.#shown = hash;
    // What is about to open still does, under its own hash.
    if (isHeld) return this.#write(before, false);
    this.#pending = null;
    const isThere = await view?.returnTo(hash);
    if (this.#hash !== hash) return;
    if (isThere) this.#write(view?.visibleRoute ?? hash, false);
    else await this.#open(hash);
  }

  /** Opens a page by its hash; false when no route leads there or it may not be opened. */
  async redirectTo(hash: string, { force = false, replace = false }: RedirectOptions = {}): Promise<boolean> {
    if (hash === this.#hash && !force) return true;
    if (!this.#isSecret(hash)) this.#write(hash, replace);
    const opening = this.#open(hash);
    void stayMarked(opening);
    return opening;
  }

  /** Names the visible page in the address and opens nothing. */
  silentRedirectTo(hash: string) {
    if (this.#isStarting || hash === this.#hash) return;
    this.#pending = null;
    this.#write(hash, true);
  }

  nameVisiblePage() {
    const hash = this.view?.visibleRoute ?? null;
    if (hash !== null) this.silentRedirectTo(hash);
  }

  /** The person goes elsewhere without a route, and the browser's back button leads here again. */
  leavePlace() {
    this.#isStarting = false;
    this.place.write(this.#hash, false);
  }

  #isSecret(hash: string) {
    return this.#routes.some((each) => each.steps.isSecret && each.match(hash));
  }

  #conceal(hash: string) {
    if (this.#isSecret(hash)) this.place.write('', true);
  }

  #write(hash: string, replace: boolean) {
    if (hash === this.#hash) return;
    this.#hash = hash;
    this.place.write(hash, replace);
    this.#shown = this.place.read();
  }

  async #open(hash: string): Promise<boolean> {
    this.#isStarting = false;
    this.#conceal(hash);
    this.#hash = this.#isSecret(hash) ? '' : hash;
    this.#shown = this.place.read();
    const pending = (this.#pending = {});
    try {
      return await this.#openFirst(hash, pending);
    } finally {
      // A refused hash names nothing, and what only floats above the page isn't one.
      if (this.#pending === pending) this.nameVisiblePage();
    }
  }

  async #openFirst(hash: string, pending: object): Promise<boolean> {
    for (const each of this.#routes) {
      const params = each.match(hash);
      if (!params) continue;
      const mayOpen = await this.#mayOpen(each, params);
      if (!mayOpen || this.#pending !== pending) return false;
      await each.steps.open(params);
      return true;
    }
    return false;
  }

  async #mayOpen(each: Route, params: RouteParams<string>): Promise<boolean> {
    try {
      return (await each.steps.before?.(params)) !== false;
    } catch {
      return false;
    }
  }
}

export const router = new Router();

type Link<Params> = (params: Params, options?: RedirectOptions) => Promise<boolean>;

/**
 * Opens the pages of a route from anywhere: `link('orders/:orderNo')`, or with what its query holds
 * `link<LinesQuery>('orders/lines:query')`.
 */
export function link<Query extends object>(pattern: `${string}:query`): Link<Query>;
export function link<Pattern extends string>(pattern: Pattern): Link<RouteParams<Pattern>>;
export function link(pattern: string): Link<object> {
  return (params, options) => router.redirectTo(hashOf(pattern, params), options);
}
