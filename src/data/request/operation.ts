import type { Shown, Subject } from '../changes';
import type { Requirements } from '../required-params';
import type { RequestOptions } from './request';

/**
 * Form fields of a request. Objects, dates and lists of objects travel as JSON text, a list of plain values as a field
 * for each; where the server wants JSON for such a list too, give `JSON.stringify(list)`. Stores always send JSON.
 */
export type Values = Record<string, unknown>;

/** One operation of the server, as services and stores read it. */
export interface Operation extends Shown {
  /** Package and method, as the server writes them. */
  readonly name: string;
  /** What it changes at the server, also without an answer: whoever shows that loads it again. */
  readonly changes?: readonly Subject[];
  readonly required?: Requirements;
  /** Sent along unless the caller gives others. */
  readonly params?: Values;
  /** Access codes of which the person needs one, or all of them. */
  readonly rights?: readonly string[];
  readonly allRights?: boolean;
  /** Makes something that would be there twice when it is sent again: `sendNew` gives the options for it. */
  readonly adds?: boolean;
  /**
   * What the answer must hold, such as the number of an order: without it nobody knows what was done, and there is
   * nothing to show.
   */
  readonly answers?: string;
  /** The server does it for the account that a customer has chosen last: it isn't told which was meant. */
  readonly ofAccount?: boolean;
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

/** What it shows, what it changes, or both; an empty list says that it concerns nothing that people see change. */
type Concern = Required<Pick<Operation, 'shows'>> | Required<Pick<Operation, 'changes'>>;

const declared = new Set<string>();

function check({ name, shows, changes }: Operation) {
  if (declared.has(name)) throw new Error(`The operation ${name} has been declared before`);
  if (shows?.some((each) => changes?.includes(each)))
    throw new Error(`The operation ${name} would be asked again because it was asked`);
  declared.add(name);
}

/** Declares an operation, once in the whole application and in the file `operations.ts` of its package. */
export function operation<const Row extends Operation & Concern>(row: Row): Row {
  if (import.meta.env.DEV) check(row);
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
