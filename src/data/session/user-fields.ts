import { any, text } from '../record';
import { isObject } from '../request/error-codes';

const trim = (value: unknown) => (typeof value === 'string' ? value.trim() : value);

function trimMembers(value: any): any {
  if (Array.isArray(value)) return value.map((each) => (Array.isArray(each) ? each.map(trim) : trim(each)));
  if (!isObject(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, trim(each)]));
}

/** An object or a list whose texts lose the blanks around them. */
export const trimmed = () => any<any>({ convert: trimMembers });

/** What every person has. */
export const identity = {
  cookie: text({ allowNull: true }),
  sessionId: text({ allowNull: true }),
};
