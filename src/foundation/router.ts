import { fromQueryString, toQueryString } from './query-string';

type Names<Pattern extends string> = Pattern extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer More}`
    ? Name | Names<More>
    : Rest
  : never;

export type Query = Record<string, unknown>;

/** What stands in a hash: a text for each named segment, and the members of the query. */
export type RouteParams<Pattern extends string> = {
  readonly [Name in Exclude<Names<Pattern>, 'query'>]: string;
} & (Pattern extends `${string}:query` ? { readonly query: Query } : {});

export interface RouteSteps<Params> {
  /** Answers false, or a promise that fails, where the route may not be opened. */
  before?(params: Params): unknown;
  open(params: Params): unknown;
}

/** The pattern "orders/lines/:id:query" read both ways: a hash opens the page, the page writes its hash. */
export class Route<Pattern extends string = string> {
  readonly #names: readonly string[];
  readonly #matcher: RegExp;

  constructor(
    readonly pattern: Pattern,
    readonly steps: RouteSteps<RouteParams<Pattern>>,
  ) {
    const segments = pattern.replace(/:query$/, '');
    this.#names = Array.from(segments.matchAll(/:(\w+)/g), ([, name]) => name!);
    const path = segments.replace(/:\w+/g, '([^/?]+)');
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

  hash(params: { [Name in keyof RouteParams<Pattern>]: RouteParams<Pattern>[Name] }): string {
    const { query, ...segments } = params as Record<string, string> & { query?: Query };
    const path = this.pattern
      .replace(/:query$/, '')
      .replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(segments[name] ?? ''));
    const text = query && toQueryString(query);
    return text ? `${path}?${text}` : path;
  }
}

export const route = <Pattern extends string>(pattern: Pattern, steps: RouteSteps<RouteParams<Pattern>>) =>
  new Route(pattern, steps);

/** Where the hash stands: the address bar, or a test's own. */
export interface HashPlace {
  read(): string;
  write(hash: string, replace: boolean): void;
  listen(changed: () => void): void;
}

const addressBar: HashPlace = {
  read: () => location.hash.slice(1),
  write: (hash, replace) => {
    if (replace) location.replace(`#${hash}`);
    else location.hash = hash;
  },
  listen: (changed) => addEventListener('hashchange', changed),
};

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

  constructor(private readonly place: HashPlace = addressBar) {}

  get hash() {
    return this.#hash;
  }

  add(...routes: readonly Route<any>[]) {
    this.#routes.push(...routes);
  }

  /** Opens the hash that stands in the address, and follows it from then on. */
  start() {
    this.place.listen(() => {
      const hash = this.place.read();
      // What was written from here has been dealt with.
      if (hash !== this.#shown) void this.#open(hash);
    });
    return this.#open(this.place.read());
  }

  /** Opens a page by its hash; false when no route leads there or it may not be opened. */
  async redirectTo(hash: string, { force = false, replace = false }: RedirectOptions = {}): Promise<boolean> {
    if (hash === this.#hash && !force) return true;
    this.#write(hash, replace);
    return this.#open(hash);
  }

  /** Names the visible page in the address and opens nothing. */
  silentRedirectTo(hash: string) {
    this.#pending = null;
    this.#write(hash, true);
  }

  #write(hash: string, replace: boolean) {
    if (hash === this.#hash) return;
    this.#hash = hash;
    this.place.write(hash, replace);
    this.#shown = this.place.read();
  }

  async #open(hash: string): Promise<boolean> {
    this.#hash = hash;
    this.#shown = this.place.read();
    const pending = (this.#pending = {});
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
