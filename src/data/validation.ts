import type { Validation } from '../foundation/component';
import { notice } from './request/notice';

function complaintOf({ required, errors, title = 'Error' }: Validation) {
  if (required.length) return { title: 'Required Fields', message: required.join('\n') };
  if (errors.length) return { title, message: errors.join('\n') };
  return {
    title: 'Unknown Error',
    message: 'An unspecified error occurred when validating the input.',
  };
}

/** Whether a form may be saved; tells the person what is missing or wrong. */
export function checkValidation(result: Validation | null | undefined, showAlert = true): boolean {
  if (!result || result.valid) return !!result;
  if (showAlert) void notice.alert(complaintOf(result));
  return false;
}
