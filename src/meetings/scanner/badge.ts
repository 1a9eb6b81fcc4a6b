import { isEmpty, isPlainObject, pruneEmpty } from '../../foundation/values';
import { textOf } from '../outside-text';
import type { ScannerOptionField } from '../records/meeting';

export type Values = Readonly<Record<string, unknown>>;

function fromJson(text: string): Values {
  try {
    const read: unknown = JSON.parse(text);
    return isPlainObject(read) ? (read as Values) : {};
  } catch {
    return {};
  }
}

function fromPattern(text: string, mask: string): Values {
  try {
    return { ...new RegExp(mask).exec(text)?.groups };
  } catch {
    return {};
  }
}

/** What stands on a badge: JSON, or named groups of the pattern. Nothing where it is another kind of badge. */
export const parseBarcodeText = (text: string, mask: string): Values =>
  mask.startsWith('JSON') ? fromJson(text) : fromPattern(text, mask);

/** What a badge says of its owner counts before what the application knows of whoever scans it. */
export const valuesOf = (badge: Values, known: Values): Values => ({
  ...known,
  ...pruneEmpty(badge),
});

/** The organiser's welcome: "{firstName}" stands for that value. Nobody is welcomed of whom nothing is known. */
export function welcomeOf(message: string, values: Values) {
  const valueOf = (name: string) => (Object.hasOwn(values, name) ? textOf(values[name]) : '');
  const named = [...message.matchAll(/\{(\w+)\}/g)].map(([, name]) => valueOf(name!));
  if (named.length && !named.some(Boolean)) return '';
  return message.replaceAll(/\{\w+\}/g, () => named.shift()!);
}

/** What a badge says for a field, as its input takes it. */
export function answerOf({ type }: ScannerOptionField, value: unknown) {
  if (type !== 'CHECK') return textOf(value);
  return value === true || /^(y|yes|true|1)$/i.test(textOf(value));
}

/** Whether the person fills it in: not what the scan has brought, nor who they are. */
export const isAsked = ({ display, name }: ScannerOptionField, mask: string, values: Values) =>
  display &&
  name !== 'employeeId' &&
  !(mask.includes(name) && Object.hasOwn(values, name) && !isEmpty(values[name]));

/** The answers as they are sent, by the ids of their fields. */
export const formatForSubmit = (
  meetingId: string,
  fields: readonly ScannerOptionField[],
  answers: Values,
) => ({
  data: JSON.stringify({
    responses: fields.map(({ id, type }) => ({
      value: type === 'CHECK' ? (answers[id] ? 'Y' : 'N') : (answers[id] ?? ''),
      fieldId: id,
    })),
    meetingId,
  }),
});
