import type { Filter, Sorter } from '../store/filter';
import type { LoadRequest, Source } from '../store/source';
import type { AnyReply, Operation, Values } from './operation';
import { TOKEN } from './read-reply';
import type { RequestOptions } from './request';
import { request } from './request';
import { sessionLink } from './session-link';
import { fieldText } from './transport';

const ROWS = 'rows';
const ROWS_COUNT = 'rows_count';

/** The value at a path such as "addresses.length"; the empty path is the reply itself. */
const at = (reply: unknown, path: string): unknown =>
  path ? path.split('.').reduce<any>((value, name) => value?.[name], reply) : reply;

/**
 * A single record is mostly the whole reply, in which a token may stand beside its members. One that only says that all
 * is well holds none: somebody has deleted it.
 */
function rowsIn(found: unknown, reply: AnyReply | null, isOne = false): readonly object[] {
  if (Array.isArray(found)) return found;
  const { [TOKEN]: _token, ...one }: AnyReply = (isOne && (found ?? reply)) || {};
  return Object.keys(one).some((name) => name !== 'success') ? [one] : [];
}

/** Lists travel as JSON from here, where services send a field for each value. */
const withJsonLists = (params: Values) =>
  Object.fromEntries(
    Object.entries(params).map(([name, value]) => [
      name,
      Array.isArray(value) && value.length ? fieldText(value) : value,
    ]),
  );

const filterValues = (filters: readonly Filter[]) =>
  filters.map(({ property, value, operator }) => ({ property, value, ...(operator && { operator }) }));

const sorterValues = (sorters: readonly Sorter[]) =>
  sorters.map(({ property, direction = 'ASC' }) => ({ property, direction }));

/** The part of the list that is asked for, in the names that the server knows. */
function choiceOf({ page, start, limit, filters, sorters }: LoadRequest): Values {
  return {
    ...(page !== undefined && { page, start, limit }),
    ...(filters.length && { filter: filterValues(filters) }),
    ...(sorters.length && { sort: sorterValues(sorters) }),
  };
}

/** An empty text or false keeps a failure from the person. */
function optionsOf({ texts, byItself }: LoadRequest): RequestOptions {
  const { errorMsg, showServerError, showConnectionError } = texts;
  return {
    showErrorPopup: errorMsg !== '',
    failureMessage: errorMsg || undefined,
    showServerError,
    showNoConnectionPopup: byItself ? false : showConnectionError,
    showTimeoutPopup: showConnectionError,
  };
}

/** Feeds a store from an operation of the server. */
export function serverSource(operation: Operation, options: RequestOptions = {}): Source {
  const { shows, rights, allRights, required, rows = ROWS, count = ROWS_COUNT } = operation;
  const asRead: Operation = {
    ...operation,
    prepare: (params) => withJsonLists(operation.prepare ? operation.prepare(params) : params),
  };
  return {
    shows,
    required,
    mayLoad: () => !rights || sessionLink().userHasAccess(rights, allRights),
    async load(asked) {
      const { signal } = asked;
      const outcome = await request(
        asRead,
        { ...choiceOf(asked), ...asked.params },
        {
          mask: false,
          isRead: true,
          isForAnybody: true,
          signal,
          ...optionsOf(asked),
          ...options,
          ...asked.told,
        },
      );
      const found = outcome.success ? at(outcome.data, rows) : null;
      const total = outcome.success ? Number(at(outcome.data, count) ?? NaN) : NaN;
      return {
        success: outcome.success,
        rows: outcome.success ? rowsIn(found, outcome.data, asked.isOne) : [],
        count: Number.isNaN(total) ? undefined : total,
        reply: outcome.data,
      };
    },
  };
}
