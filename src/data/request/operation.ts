import type { RequestOptions } from './request';

/**
 * Form fields of a request. Objects, dates and lists of objects travel as JSON text, a list of plain values as a field
 * for each; where the server wants JSON for such a list too, give `JSON.stringify(list)`. Stores always send JSON.
 */
export type Values = Record<string, unknown>;

/** Names that must have a value, or alternatives of which one must be complete. */
export type Requirements = readonly string[] | readonly (readonly string[])[];

/** One operation of the server, as services and stores read it. */
export interface Operation {
  /** Package and method, as the server writes them. */
  readonly name: string;
  readonly required?: Requirements;
  /** Sent along unless the caller gives others. */
  readonly params?: Values;
  /** Access codes of which the person needs one, or all of them. */
  readonly rights?: readonly string[];
  readonly allRights?: boolean;
  /** Whether the token against forged requests is sent. */
  readonly token?: boolean;
  /** Where the rows of a list stand in the reply, and their number. */
  readonly rows?: string;
  readonly count?: string;
  /** Milliseconds to wait for a further call, which then takes the place of this one. */
  readonly buffer?: number;
  /** How its requests behave unless the caller says otherwise: texts, time-out, mask. */
  readonly options?: RequestOptions;
  /** Last changes to what is sent. */
  readonly prepare?: (params: Values) => Values;
  /** Last changes to what came back; may throw a `Refusal`. */
  readonly complete?: (reply: any) => unknown;
  /** An example of the reply for the compiler: `reply: {} as PublicKey`. */
  readonly reply?: unknown;
}

const declared = new Set<string>();

function refuseTwice(name: string) {
  if (declared.has(name)) throw new Error(`The operation ${name} has been declared before`);
  declared.add(name);
}

/** Declares an operation, once in the whole application and in the file `operations.ts` of its package. */
export function operation<const Row extends Operation>(row: Row): Row {
  if (import.meta.env.DEV) refuseTwice(row.name);
  return row;
}

/** What a reply holds when the operation doesn't say. */
export type AnyReply = Record<string, any>;

export type ReplyOf<Row extends Operation> = Row extends { readonly reply: infer Reply } ? Reply : AnyReply;

type Names<Row extends Operation> = Row['required'] extends readonly string[]
  ? Row['required'][number]
  : never;

type NeededFromCaller<Row extends Operation> = Exclude<Names<Row>, keyof Row['params']>;

/** What a caller has to give: parameters may be left out only where none is required. */
export type ParamsOf<Row extends Operation> = [NeededFromCaller<Row>] extends [never]
  ? Values | undefined
  : Values & { readonly [Name in NeededFromCaller<Row>]: unknown };
