import type { Component } from './component';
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

/**
 * A page, the hash of another one that opens in its place, or what shows something elsewhere; null when there is
 * nothing to show.
 */
export type Opened = Component | string | (() => unknown) | null;

export type RouteSteps<Params> = {
  /** Answers false, or a promise that fails, where the route may not be opened. */
  before?(params: Params): unknown;
  /** Its hash holds a secret, which leaves the address before anything else can read it there. */
  readonly isSecret?: boolean;
} & (
  | {
      /** Makes the page, which is shown in the visible tab unless the person opens another one meanwhile. */
      page(params: Params): Opened | Promise<Opened>;
      open?: never;
    }
  | {
      /** Shows something else, or elsewhere, for which nothing has to be loaded. */
      open(params: Params): unknown;
      page?: never;
    }
);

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
