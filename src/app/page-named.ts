import { type Component, type Given, make } from '../foundation/component';

/** A page that a package brings, with settings that every page has or that its package has agreed on. */
export const pageNamed = (
  type: string,
  given: Given<Component['$settings']> & Record<string, unknown> = {},
) => make(type as never, given as never) as Promise<Component>;
