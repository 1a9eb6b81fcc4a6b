/*
 * Turns a plugin's two callbacks into a promise and whatever it fails with into an `Error`. The
 * text of the failure decides the reason, which callers can test instead of the words.
 */
import { DeviceError, type Reason } from '../device-error';

/** Texts by which plugins tell why they didn't act. */
const reasons: readonly (readonly [RegExp, Reason])[] = [
  [/cancel|dismissed|no image selected/i, 'cancelled'],
  [/illegal access|access to the camera has been prohibited|has no access to assets|denied/i, 'refused'],
  [/no camera available|not available|not present/i, 'unavailable'],
];

/**
 * A string is its own text, `{ code: 5 }` gives "Error 5", and null gives "Error without a
 * reason".
 */
const textOf = (error: unknown) => {
  if (typeof error === 'string') return error;
  const { message, code } = (error ?? {}) as { message?: string; code?: number };
  return message ?? `Error ${code ?? 'without a reason'}`;
};

export function errorOf(error: unknown): Error {
  if (error instanceof Error) return error;
  const text = textOf(error);
  // The first match wins, so a text that speaks of both "cancel" and "denied" is 'cancelled'.
  // Without a match the reason stays undefined and the text alone tells what happened.
  const [, reason] = reasons.find(([words]) => words.test(text)) ?? [];
  return new DeviceError(text, reason, { cause: error });
}

/** Calls a plugin, which answers through one of two functions. */
export const pluginCall = <T>(call: (answer: (answer: T) => void, fail: (error: unknown) => void) => void) =>
  new Promise<T>((resolve, reject) => call(resolve, (error) => reject(errorOf(error))));
