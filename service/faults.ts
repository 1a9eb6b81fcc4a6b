import { GENERAL_ERROR } from './operation.ts';

/**
 * What can go wrong with a call, on request:
 * - slow: answered after `ms`
 * - fail: refused with `code` and `reason`, or with an HTTP `status`; nothing is carried out
 * - silent: never answered, nothing is carried out
 * - lost: carried out, but the connection breaks within the reply
 * - reversed: the next `times` calls are answered together, the last one first
 */
export const FAULT_KINDS = ['slow', 'fail', 'silent', 'lost', 'reversed'] as const;

export interface Fault {
  kind: (typeof FAULT_KINDS)[number];
  /** "Package.method", or "*" for any. */
  operation: string;
  /** For how many calls. */
  times: number;
  ms: number;
  code: number;
  reason: string;
  status: number;
}

export const FAULT_DEFAULTS = {
  operation: '*',
  times: 1,
  ms: 2000,
  code: GENERAL_ERROR,
  reason: 'The practice service was told to fail.',
  status: 200,
};

interface Planned extends Fault {
  /** The replies that wait for the last call of a reversed group. */
  waiting: (() => void)[];
  total: number;
}

export class Faults {
  private planned: Planned[] = [];

  plan(fault: Fault): void {
    this.planned.push({ ...fault, waiting: [], total: fault.times });
  }

  /** The fault that meets a call of this operation, which uses it up by one. */
  take(operation: string): Planned | undefined {
    const fault = this.planned.find((each) => each.operation === '*' || each.operation === operation);
    if (!fault) return undefined;
    fault.times -= 1;
    if (fault.times <= 0) this.planned = this.planned.filter((each) => each !== fault);
    return fault;
  }

  clear(): void {
    const waiting = this.planned.flatMap((fault) => fault.waiting);
    this.planned = [];
    for (const release of waiting) release();
  }
}

const GAP_BETWEEN_REPLIES = 30;

/** Waits until all calls of a reversed group are there, and then for those that came later. */
export async function waitForTurn(fault: Planned): Promise<void> {
  const place = fault.waiting.length;
  await new Promise<void>((release) => {
    fault.waiting.push(release);
    if (fault.waiting.length >= fault.total) for (const each of fault.waiting) each();
  });
  // In steps: on a busy machine pauses of different length could end at the same moment.
  for (let later = fault.waiting.length - 1 - place; later > 0; later -= 1) await delay(GAP_BETWEEN_REPLIES);
}

export function delay(ms: number): Promise<void> {
  return new Promise((done) => setTimeout(done, ms));
}
