import { cleanMerge } from '../values';

/** How a visit of a page is counted. */
export interface TrackedView {
  /** Such as "Alert/Configuration/List"; the page's title without it. */
  readonly category?: string;
  /** What the page is about, such as a supplier's number; the first four different ones that aren't empty count. */
  readonly linker?: readonly unknown[];
  /** Not counted while this is false. */
  readonly trackView?: boolean;
  readonly pageViewCfg?: Readonly<Record<string, unknown>>;
  readonly pageOverride?: string;
}

export interface Visit extends TrackedView {
  readonly category: string;
  readonly linker: readonly unknown[];
}

let count: (visit: Visit) => void = () => {};

/** Whoever counts the visits of pages. */
export function countVisits(by: (visit: Visit) => void) {
  count = by;
}

export function visited(view: TrackedView, title: string) {
  const linker = cleanMerge(view.linker).slice(0, 4);
  count({ ...view, category: view.category || title, linker });
}
