import type { AnyReply, Values } from './operation';
import type { HttpReply } from './transport';

/** What the server says about a failure. */
export interface ServerErrors {
  reason_code?: number | string;
  reason?: string;
  reference_code?: string;
}

/**
 * What has become of a failed request at the server: it has said no; it has not taken the request up, or was never
 * asked; or nobody knows, and what was sent may have arrived. It is `left` where the same is so, and whoever sent it has
 * gone: nobody is told, and nothing is looked for in the name of whoever comes next.
 */
export type Fate = 'refused' | 'unsent' | 'unknown' | 'left';

export interface Success<Reply = AnyReply> {
  readonly success: true;
  readonly fate: 'done';
  readonly data: Reply;
  readonly code: null;
  readonly errors: null;
  readonly response: HttpReply;
  readonly params: Values;
}

export interface Failure {
  readonly success: false;
  readonly fate: Fate;
  /** The reply, where there was one that could be read. */
  readonly data: AnyReply | null;
  /** One of the codes of `error-codes`, another status, or a reason code of the server. */
  readonly code: number;
  readonly errors: ServerErrors | null;
  readonly response: HttpReply | null;
  readonly params: Values;
  /** Names of required parameters that had no value, one list for each alternative. */
  readonly missing?: readonly (string | readonly string[])[];
}

/** How a request ended. Its promise is always kept: who asked looks at `success`. */
export type Outcome<Reply = AnyReply> = Success<Reply> | Failure;

/** For what the device keeps, also when its person leaves. */
export const mayHaveArrived = ({ fate }: Pick<Outcome, 'fate'>) => fate === 'unknown' || fate === 'left';
