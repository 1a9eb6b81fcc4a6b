/** What a benchmark reports: a figure against its peer or floor of the same run. */
export interface Figure {
  readonly name: string;
  readonly value: number;
  /** The most that it may be; printed only without one. */
  readonly limit?: number;
  readonly unit?: string;
}

export const median = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

export const percentile = (values: readonly number[], part: number): number =>
  [...values].sort((a, b) => a - b)[Math.min(values.length - 1, Math.floor(values.length * part))]!;

/**
 * The shortest time of each, taken in turns: whatever else a busy machine does only adds to the others. What a run
 * answers is called afterwards, untimed.
 */
export function race<Name extends string>(
  runs: Record<Name, () => void | (() => void)>,
  rounds = 15,
): Record<Name, number> {
  const names = Object.keys(runs) as Name[];
  const times = Object.fromEntries(names.map((name) => [name, [] as number[]])) as Record<Name, number[]>;
  for (let round = 0; round < rounds; round++) {
    for (const name of names) {
      const start = performance.now();
      const tidy = runs[name]();
      times[name].push(performance.now() - start);
      tidy?.();
    }
  }
  return Object.fromEntries(names.map((name) => [name, Math.min(...times[name])])) as Record<Name, number>;
}

/** What opening a page cost. */
export interface Visit {
  /** Milliseconds until each of what was waited for was seen. */
  readonly times: readonly number[];
  /** The same until anything was. */
  readonly firstPaint: number;
  /** Bytes, as they lie on the server. */
  readonly script: number;
  readonly style: number;
}

/** What somebody does, and what they wait for. */
export interface Step {
  /** Runs in the page. */
  readonly act: string;
  /** Selectors of elements. */
  readonly shown: readonly string[];
  /** Milliseconds for which they then read or type. */
  readonly pause?: number;
}

declare global {
  interface Window {
    /** Slows the page's processor, as on a phone: 4 is a quarter of the speed. */
    throttle(rate: number): Promise<void>;
    /** Bytes in use after a collection. */
    heap(): Promise<number>;
    /** Opens the page that a folder builds, at a sixth of the speed, as somebody who was never there. */
    visit(folder: string, shown: readonly string[]): Promise<Visit>;
    /**
     * Does the steps in the application, begun at this address, as slowly and over a slow connection, which it may
     * use ahead. Answers the milliseconds from each step until each of its elements was seen.
     */
    walk(address: string, steps: readonly Step[], fetchesAhead: boolean): Promise<number[][]>;
  }
}
