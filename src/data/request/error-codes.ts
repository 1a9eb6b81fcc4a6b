import type { ServerErrors } from './outcome';

export const ERROR_GENERAL = 10000;
export const ERROR_BAD_SESSION = 90001;
export const ERROR_INSUFFICIENT_ACCESS = 90002;
/** Timed out, or no answer at all. */
export const ERROR_TIMEOUT = 0;
export const ERROR_ABORTED = -1;
export const ERROR_NO_CONNECTION = -2;
export const ERROR_MISSING_PARAMS = -3;
export const ERROR_BAD_CSRF = -4;

const ok = 200;
const badTokenReason = 'For your security, we have timed-out your session';

export const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

const numberOf = (value: unknown) =>
  (typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')) &&
  Number.isFinite(Number(value))
    ? Number(value)
    : null;

/** A list of errors, as good replies may have an empty one, isn't a refusal. */
export const errorsOf = (data: unknown): ServerErrors | null =>
  isObject(data) && isObject(data.errors) && !Array.isArray(data.errors) ? data.errors : null;

/** The server's -1 stands for several failures; none of them is a request that was aborted here. */
function codeOfErrors({ reason_code, reason }: ServerErrors) {
  const code = numberOf(reason_code) ?? ERROR_GENERAL;
  if (code !== ERROR_ABORTED) return code;
  return typeof reason === 'string' && reason.includes(badTokenReason) ? ERROR_BAD_CSRF : ERROR_GENERAL;
}

/** What went wrong, by HTTP status and reply; null when all went well. */
export function getErrorCode(status: number, data: unknown): number | null {
  if (status !== ok) return status;
  const errors = errorsOf(data);
  if (errors) {
    const code = codeOfErrors(errors);
    return code === ok ? null : code;
  }
  if (!isObject(data)) return null;
  const hasFailed =
    !!data.error || data.status === 'exception' || data.success === false || data.update_successful === false;
  return hasFailed ? ERROR_GENERAL : null;
}

/** Thrown by an operation that finds a failure in a reply which looks good. */
export class Refusal extends Error {
  constructor(readonly code: number) {
    super(`The reply counts as the failure ${code}`);
  }
}
