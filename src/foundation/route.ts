import type { Component } from './component';
import { toQueryString } from './query-string';

/** The segments that a pattern names, as "orderNo", or "lineNo?" where they may be missing. */
type Names<Pattern extends string> = Pattern extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer More}`
    ? Name | Names<More>
    : Rest
  : never;

type Segments<Name extends string, Value> = {
  readonly [Each in Name as Each extends `${string}?` ? never : Each]: Value;
} & {
  readonly [Each in Name as Each extends `${infer Optional}?` ? Optional : never]?: Value;
};

/** What a link is given. */
export type LinkParams<Pattern extends string, Query> = Segments<Names<Pattern>, string | number> & Query;

/** What stands in an address: all of it is text, and people may leave out any member of the query. */
export type AddressParams<Pattern extends string, Query> = Segments<Names<Pattern>, string> & {
  readonly [Member in keyof Query]?: NonNullable<Query[Member]> extends readonly unknown[]
    ? readonly string[]
    : string;
};

/**
 * A page, the hash of another one that opens in its place, or what shows something elsewhere; null when there is
 * nothing to show, undefined when it hasn't come, of which the person has heard.
 */
export type Opened = Component | string | (() => unknown) | null | undefined;

export type RouteSteps<Params> = {
  /** Answers false where the route may not be opened, which opens nothing and says nothing. */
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

const names = /(\/?):(\w+)(\??)/g;

/** Writes and reads hashes of a pattern such as "orders/:orderNo/lines/:lineNo?", with or without a query. */
export class Address<Pattern extends string = string, Query = {}> {
  readonly #matcher: RegExp;
  readonly hasQuery: boolean;
  /** Members of the query that are lists, whatever number of values an address gives them. */
  readonly #lists: readonly string[];

  constructor(
    readonly pattern: Pattern,
    query: object | null,
  ) {
    const hasQuery = (this.hasQuery = !!query);
    this.#lists = Object.entries(query ?? {}).flatMap(([name, value]) => (Array.isArray(value) ? name : []));
    const path = pattern.replace(names, (_, slash, name, mayMiss) =>
      mayMiss ? `(?:${slash}(?<${name}>[^/?]+))?` : `${slash}(?<${name}>[^/?]+)`,
    );
    this.#matcher = new RegExp(`^${path}${hasQuery ? String.raw`(?:\?(.*))?` : ''}$`);
  }

  match(hash: string): AddressParams<Pattern, Query> | null {
    const found = this.#matcher.exec(hash);
    if (!found) return null;
    const query = new URLSearchParams(this.hasQuery ? found.at(-1) : '');
    const params: Record<string, unknown> = Object.fromEntries(query);
    for (const name of this.#lists) if (query.has(name)) params[name] = query.getAll(name);
    try {
      for (const [name, text] of Object.entries(found.groups ?? {}))
        if (text !== undefined) params[name] = decodeURIComponent(text);
    } catch {
      return null;
    }
    return params as AddressParams<Pattern, Query>;
  }

  /** What the pattern doesn't name is the query. */
  write(params: LinkParams<Pattern, Query>): string {
    const query: Record<string, unknown> = { ...params };
    let gap = '';
    const path = this.pattern.replace(names, (_, slash, name, mayMiss) => {
      const text = encodeURIComponent((query[name] ?? '') as string);
      delete query[name];
      // What comes after a missing one must not be taken for it.
      if (text || !mayMiss) return gap + slash + text;
      gap += slash;
      return '';
    });
    const text = this.hasQuery ? toQueryString(query) : '';
    return text ? `${path}?${text}` : path;
  }
}

/** What opens for the hashes of an address. */
export interface Route {
  match(hash: string): object | null;
  readonly steps: RouteSteps<any>;
}
