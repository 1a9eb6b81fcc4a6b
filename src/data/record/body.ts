import type { DataRecord } from './data-record';

type Name<R> = keyof R & string;

/** What has changed in a record since it was saved. */
export const changesOf = (record: DataRecord): Readonly<Record<string, any>> =>
  record.getData({ changes: true, stripData: true });

/** The members of a request body, in their order: fields by their own names, or as `{ member: 'field' }`. */
export type Members<R extends DataRecord> = readonly (Name<R> | Readonly<Record<string, Name<R>>>)[];

type NameIn<Member> = Member extends string ? Member : keyof Member;

/**
 * A request body, with the values of a record in the form in which they are sent, or others in their place. The compiler
 * knows its members when their list is written here, or `as const satisfies Members<Contact>`.
 */
export function bodyOf<R extends DataRecord, const List extends Members<R>>(
  record: R,
  members: List,
  others: Readonly<Record<string, unknown>> | null = null,
): { [Name in NameIn<List[number]>]: any } {
  const body: Record<string, unknown> = {};
  for (const each of members)
    for (const [member, field] of typeof each === 'string' ? [[each, each]] : Object.entries(each))
      body[member!] = others && field! in others ? others[field!] : record.getFormatted(field!);
  return body as { [Name in NameIn<List[number]>]: any };
}
