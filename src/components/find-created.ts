import type { DataRecord } from '../data/record';
import type { Operation, Values } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import { request, type RequestOptions } from '../data/request/request';
import { answeredAt } from '../data/request/server-time';
import { temporary } from '../device/temporary';
import { writeDate } from '../foundation/date-pattern';
import { digitsOf } from '../foundation/text';
import { areEqual, isEmpty } from '../foundation/values';
import { addDays, dayOf } from './dates/calendar';

/** The numbers of what has been made here: another one that says the same isn't what is looked for. */
export class MadeHere {
  readonly #numbers = new Set<string>();

  add(number: unknown) {
    this.#numbers.add(String(number));
    temporary(() => this.#numbers.clear());
  }

  has(number: unknown) {
    return this.#numbers.has(String(number));
  }
}

interface Search<Row> {
  /** When it was first sent: people may look for it days later. */
  readonly sentAt: Date;
  /** What the person has made between two days: the server's day may be another one than theirs. */
  readonly list: (from: string, to: string, options: RequestOptions) => Promise<Outcome>;
  readonly name: string;
  readonly nameOf: (row: Row) => string;
  readonly numberOf: (row: Row) => number | string;
  readonly read: (row: Row, options: RequestOptions) => Promise<Outcome>;
  readonly isIt: (reply: any) => boolean;
}

/** The server may write words its own way, and end their lines with a carriage return as well. */
export const plain = (said: unknown) =>
  typeof said === 'string' ? said.trim().replaceAll(/\s+/g, ' ').toUpperCase() : said;

/**
 * The row of what the server has made, though its answer was lost: undefined when it isn't there, null when the last
 * one of its name says something else, or when nobody knows.
 */
export async function findCreated<Row>(
  options: RequestOptions,
  search: Search<Row>,
): Promise<Row | null | undefined> {
  const here = new Date();
  const waited = +here - +search.sentAt;
  const listUpTo = (now: Date) => {
    const days = [addDays(new Date(+now - waited), -1), addDays(now, 1)];
    const [from, to] = days.map((day) => writeDate(day, 'Y-m-d'));
    return search.list(from!, to!, options);
  };
  let listed = await listUpTo(here);
  const there = answeredAt(listed.response, here);
  if (+dayOf(there) !== +dayOf(here)) listed = await listUpTo(there);
  if (!listed.success) return null;
  const [last] = ((listed.data.rows ?? []) as readonly Row[])
    .filter((row) => plain(search.nameOf(row)) === plain(search.name))
    .toSorted((a, b) => Number(search.numberOf(b)) - Number(search.numberOf(a)));
  if (!last) return undefined;
  const made = await search.read(last, options);
  return made.success && search.isIt(made.data) ? last : null;
}

/**
 * The same in a list of all that there are, such as the people of an account. Its name, or what else tells it from most
 * others, is the first thing that is said of it.
 */
export const findListed =
  <Row>(
    operation: Operation,
    params: Values,
    sent: readonly unknown[],
    saidOf: (row: Row) => readonly unknown[],
  ) =>
  async (options: RequestOptions): Promise<Row | null | undefined> => {
    const { success, data } = await request(operation, params, options);
    const rows: readonly Row[] | null = success && data?.[operation.rows ?? 'rows'];
    if (!rows) return null;
    const wanted = sent.map(plain);
    const said = rows.map((row) => saidOf(row).map(plain));
    const found = rows[said.findIndex((each) => areEqual(each, wanted))];
    // A list that leaves the name out doesn't say that it isn't there.
    const mayBeIt = (each: readonly unknown[]) =>
      each.length > 0 && (isEmpty(each[0]) || areEqual(each[0], wanted[0]));
    return found ?? (said.some(mayBeIt) ? null : undefined);
  };

interface Person extends DataRecord {
  readonly CONTACT_NAME: string;
  readonly CONTACT_PHONE_NO: string;
  readonly CONTACT_INTNET_ID: string;
}

const reached = ({ CONTACT_NAME, CONTACT_PHONE_NO, CONTACT_INTNET_ID }: Person) => [
  CONTACT_NAME,
  digitsOf(CONTACT_PHONE_NO),
  CONTACT_INTNET_ID,
];

/** The same for a person who was added to the people of an account or supplier. */
export const findPerson = (operation: Operation, params: Values, added: Person) =>
  findListed<{ readonly SEQUENCE_NO: unknown }>(operation, params, reached(added), (row) =>
    reached(added.kind.read(row) as Person),
  );
