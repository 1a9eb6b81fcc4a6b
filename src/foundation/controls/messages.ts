import { nothing, render } from 'lit-html';
import { html } from '../template';
import { ask, type MessageText } from './ask';
import { icon } from './icon';
import { unmask } from './mask';

export interface Message {
  readonly title?: string;
  readonly message?: MessageText;
  /** Takes the message back, unread or unanswered. */
  readonly signal?: AbortSignal;
  /** Stays also when somebody signs out meanwhile. */
  readonly isForAnybody?: boolean;
}

/** Shows a message; settles when the person has read it. */
export async function alert(message: Message): Promise<void> {
  await ask({ ...message, answers: [{ text: 'OK', value: true, kind: 'steel' }] });
}

/** Asks for yes or no; true only for yes. */
export async function confirm(message: Message & { yes?: string; no?: string }): Promise<boolean> {
  const { yes = 'Yes', no = 'No', ...texts } = message;
  const answers = [
    { text: no, value: false },
    { text: yes, value: true, kind: 'steel' as const },
  ];
  return (await ask({ ...texts, answers })) === true;
}

export interface Prompt extends Message {
  readonly value?: string;
  readonly placeholder?: string;
  readonly type?: 'text' | 'password' | 'email' | 'number';
  /** OK is refused while nothing is filled in. */
  readonly isRequired?: boolean;
}

/** The text that was filled in; null when the person cancelled. */
export async function prompt(message: Prompt): Promise<string | null> {
  const { value, placeholder, type, isRequired, ...texts } = message;
  const field = document.createElement('label');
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
      return html`${field}`;
    },
    answers: [
      { text: 'Cancel', value: false },
      { text: 'OK', value: true, kind: 'steel' },
    ],
    accepts: (isOk) => {
      const isWrong = !!isOk && !!isRequired && !input.value.trim();
      show(isWrong);
      if (isWrong) input.focus();
      return !isWrong;
    },
  });
  return isGiven ? input.value : null;
}

/** What went wrong, one text a line; nothing waits behind it any more. */
export function showError(texts: readonly string[]): Promise<void> {
  unmask();
  return alert({ title: 'Error', message: texts });
}
