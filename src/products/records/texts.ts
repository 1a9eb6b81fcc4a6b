import { user } from '../../data/session/current';
import { any, type Field } from '../../data/record';
import { serverRoots } from '../../data/request/server-roots';

/** A text, or a list of texts, for each language code. */
export type Translations<T = string> = Readonly<Record<string, T>>;

/** A text, or each text of a list or an object, without blanks around it. */
export function trimmed(value: any): any {
  if (typeof value === 'string') return value.trim();
  if (typeof value !== 'object' || value === null) return value;
  const copy: any = Array.isArray(value) ? [] : {};
  for (const name of Object.keys(value)) copy[name] = trimmed(value[name]);
  return copy;
}

/** Read only once somebody wants it: a list shows little of a product. */
export const later = <T>(field: Field<T>): Field<T> => ({ ...field, isNested: true });

export const translations = <T = string>(): Field<Translations<T>> =>
  later(
    any<Translations<T>>({
      default: {},
      convert: trimmed,
    }),
  );

/** The text for the person's language. */
export const translated = (texts: Translations | null): string => texts?.[user.language] ?? '';

/** A list of texts; nothing else counts. */
export const textList = (): Field<readonly string[]> =>
  later(
    any<readonly string[]>({ default: [], convert: (value) => (Array.isArray(value) ? trimmed(value) : []) }),
  );

/** The address under which the page finds a picture of the server. */
export function pictureAddress(path: string): string {
  const { appRoot } = serverRoots;
  const below = path.replace(/^\//, '');
  return (below.startsWith(appRoot) ? below : appRoot + below).trim();
}

/** The same, but nothing for a product that has no picture. */
export const ownPictureAddress = (path: string) => path && pictureAddress(path);
