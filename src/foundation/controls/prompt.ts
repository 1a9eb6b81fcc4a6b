/*
 * Asks for one line of text in a dialog of ask. The field is rendered once before the dialog opens
 * and again whenever an answer is checked, and its text is read only after the dialog has settled.
 */
import { nothing, render } from 'lit-html';
import { html } from '../template';
import { ask } from './ask';
import { icon } from './icon';
import type { Message } from './messages';

export interface Prompt extends Message {
  readonly value?: string;
  readonly placeholder?: string;
  readonly type?: 'text' | 'password';
  /** OK is refused while nothing is filled in. */
  readonly isRequired?: boolean;
}

/** The text that was filled in; null when the person cancelled. */
export async function prompt(message: Prompt): Promise<string | null> {
  const { value, placeholder, type, isRequired, ...texts } = message;
  const field = document.createElement('label');
  // Rendering again into the same label keeps the input element, so what was typed, the key
  // listener and the reference below all survive a refusal.
  const show = (isWrong: boolean) => {
    field.className = isWrong ? 'field wrong' : 'field';
    render(
      html`<span class="box ${placeholder ? 'named' : ''}">
          <input
            autofocus
            type=${type ?? 'text'}
            placeholder=${placeholder ?? ''}
            aria-label=${placeholder ?? texts.title ?? ''}
            aria-invalid=${isWrong}
            value=${value ?? ''}
          />
          <span class="field-name">${placeholder}</span>
        </span>
        ${
          isWrong
            ? html`<span class="error">${icon('exclamation-circle')}This field is required</span>`
            : nothing
        }`,
      field,
    );
  };
  show(false);
  const input = field.querySelector('input')!;

  const isGiven = await ask<boolean>({
    ...texts,
    body: (answer) => {
      input.addEventListener('keydown', (event) => {
        if (event.key !== 'Enter') return;
        // The same key would also press the button that asked, which has the keyboard again.
        event.preventDefault();
        answer(true);
      });
      // Hands over the label itself rather than a copy, so show still reaches it while the dialog
      // is open.
      return html`${field}`;
    },
    answers: [
      { text: 'Cancel', value: false },
      { text: 'OK', value: true, kind: 'steel' },
    ],
    accepts: (isOk) => {
      // Cancel passes unchecked. Blanks alone count as empty, but a text such as " a " is accepted
      // and returned with its blanks.
      const isWrong = !!isOk && !!isRequired && !input.value.trim();
      show(isWrong);
      if (isWrong) input.focus();
      return !isWrong;
    },
  });
  return isGiven ? input.value : null;
}
