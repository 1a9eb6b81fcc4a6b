import { ERROR_ABORTED } from './error-codes';
import type { Operation, ParamsOf, ReplyOf, Values } from './operation';
import type { Failure, Outcome } from './outcome';
import { request, type RequestOptions } from './request';

export interface ServiceOptions extends RequestOptions {
  /** Milliseconds to wait for a further call; 0 leaves it to the operation. */
  readonly bufferTime?: number;
}

/** With what keeps it from being sent twice unasked. */
export type NewOptions = ServiceOptions & Required<Pick<ServiceOptions, 'instead'>>;

type Given<Row extends Operation> = Row extends { readonly adds: true }
  ? [params: ParamsOf<Row>, options: NewOptions]
  : undefined extends ParamsOf<Row>
    ? [params?: Values, options?: ServiceOptions]
    : [params: ParamsOf<Row>, options?: ServiceOptions];

export interface Method<Row extends Operation> {
  (...given: Given<Row>): Promise<Outcome<ReplyOf<Row>>>;
  readonly operation: Row;
}

export type Service<Table extends Record<string, Operation>> = {
  readonly [Name in keyof Table]: Method<Table[Name]>;
};

export const failureMessage = 'There was a problem communicating with the server. Please try again later.';

/** The last call of each operation that waits for a further one. */
const buffered = new Map<string, () => void>();

const replaced = (params: Values): Failure => ({
  success: false,
  fate: 'unsent',
  code: ERROR_ABORTED,
  data: null,
  errors: null,
  response: null,
  params,
});

/** True unless another call of the operation came within the time. */
function isLastWithin(name: string, milliseconds: number): Promise<boolean> {
  buffered.get(name)?.();
  return new Promise((resolve) => {
    const timer = setTimeout(() => {
      buffered.delete(name);
      resolve(true);
    }, milliseconds);
    buffered.set(name, () => {
      clearTimeout(timer);
      resolve(false);
    });
  });
}

function method<Row extends Operation>(operation: Row): Method<Row> {
  const call = async (params: Values = {}, { bufferTime, ...options }: ServiceOptions = {}) => {
    const wait = bufferTime || operation.buffer;
    if (wait && !(await isLastWithin(operation.name, wait))) return replaced(params);
    const message = options.failureMessage || operation.options?.failureMessage || failureMessage;
    return request(operation, params, { ...options, failureMessage: message });
  };
  return Object.assign(call as unknown as Method<Row>, { operation });
}

/** One method for each operation of the table. */
export function service<const Table extends Record<string, Operation>>(table: Table): Service<Table> {
  const methods = Object.entries(table).map(([name, operation]) => [name, method(operation)]);
  return Object.fromEntries(methods) as Service<Table>;
}
