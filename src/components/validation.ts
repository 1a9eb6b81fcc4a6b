import { notice } from '../data/request/notice';
import type { Validation } from '../foundation/component';

function complaintOf({ required, errors, title = 'Error' }: Validation) {
  if (required.length) return { title: 'Required Fields', message: required.join('\n') };
  if (errors.length) return { title, message: errors.join('\n') };
  return {
    title: 'Unknown Error',
    message: 'An unspecified error occurred when validating the input.',
  };
}

/**
 * The first field with an error may stand above or below what a phone shows. Whoever uses the keyboard goes on there; for
 * a touch, it would open the phone's own.
 */
function showWrongField() {
  const wrong = [...document.querySelectorAll('.wrong')].find((each) => each.checkVisibility());
  wrong?.scrollIntoView({ block: 'nearest' });
  if (!document.activeElement?.matches(':focus-visible')) return;
  const field = wrong?.querySelector<HTMLInputElement>('input, textarea');
  field?.focus();
  // Whoever types the whole number again means only that, as after the Tab key. In a text, people mend a word.
  if (/numeric|decimal/.test(field?.inputMode ?? '')) field!.select();
}

/** Whether a form may be saved; tells the person what is missing or wrong, and then leads there. */
export function checkValidation(result: Validation | null | undefined, showAlert = true): boolean {
  if (!result || result.valid) return !!result;
  if (result.required.length) result.postpone?.();
  if (showAlert) void notice.alert(complaintOf(result)).then(showWrongField);
  return false;
}
