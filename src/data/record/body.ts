import type { DataRecord } from './data-record';

type Name<R> = keyof R & string;

/** The members of a request body, in their order: fields by their own names, or as `{ member: 'field' }`. */
export type Members<R extends DataRecord> = readonly (Name<R> | Readonly<Record<string, Name<R>>>)[];

/** A request body, with the values of a record in the form in which they are sent. */
export function bodyOf<R extends DataRecord>(record: R, members: Members<R>): Record<string, any> {
  const body: Record<string, unknown> = {};
  for (const each of members)
    for (const [member, field] of typeof each === 'string' ? [[each, each]] : Object.entries(each))
      body[member!] = record.getFormatted(field as string);
  return body;
}
