import { Store } from '../store/store';
import { DataRecord } from './data-record';
import { isEmpty } from '../../foundation/values';

/** True when the value passes, else what is wrong with it. */
export type Validator<T = any> = (value: T, record: any) => true | string;

const rule =
  (passes: (value: any, record: any) => boolean, message: string): Validator =>
  (value, record) =>
    passes(value, record) || message;

export const presence = (message = 'Must be present') => rule((value) => !isEmpty(value), message);

export const format = (pattern: RegExp, message = 'Is in the wrong format') =>
  rule((value) => pattern.test(String(value ?? '')), message);

export const inclusion = (list: readonly unknown[], message = 'Is not in the list of acceptable values') =>
  rule((value) => list.includes(value), message);

/** Anything else that can be said in a function of the value and its record. */
export const check = (passes: (value: any, record: any) => boolean, message: string) => rule(passes, message);

/** Fails for nothing, and for a list or store without rows. */
export const notEmpty = (message = 'Must not be empty') =>
  rule((value) => !isEmpty(value instanceof Store ? value.allRows : value), message);

/** Passes when the nested record, or each record of the list or store, is valid. */
export const valid = ({ message = 'Must be valid', allowEmpty = false } = {}) =>
  rule((value) => {
    if (value instanceof DataRecord) return value.isValid;
    const list: unknown = value instanceof Store ? value.allRows : value;
    if (value instanceof Store || (Array.isArray(list) && list.length))
      return (list as unknown[]).every((each) => !(each instanceof DataRecord) || each.isValid);
    return allowEmpty || !isEmpty(value);
  }, message);
