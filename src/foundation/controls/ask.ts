import { html, nothing, render, type TemplateResult } from 'lit-html';
import { Component } from '../component';
import type { ButtonKind } from './button';
import './ask.css';

/** Text, never markup; of a list each text stands on a line of its own. */
export type MessageText = string | readonly string[] | TemplateResult;

export interface Answer<Value> {
  readonly text: string;
  readonly value: Value;
  readonly kind?: ButtonKind;
}

type Give<Value> = (value: Value | null) => void;

export interface Question<Value> {
  readonly title?: string;
  readonly message?: MessageText;
  /** Stands below the message and may answer by itself; a component ends with the message box. */
  readonly body?: (answer: Give<Value>) => Component | TemplateResult;
  /** The last one has the keyboard. */
  readonly answers: readonly Answer<Value>[];
  /** The answers stand one below the other. */
  readonly isStacked?: boolean;
  /** The box stays while this refuses an answer. */
  readonly accepts?: (value: Value | null) => boolean;
  /** Takes the question back: the box goes without an answer. */
  readonly signal?: AbortSignal;
}

const linesOf = (message: MessageText) =>
  Array.isArray(message) ? message.map((line: string) => html`<span>${line}</span>`) : message;

let count = 0;

/**
 * Asks on top of everything and holds the keyboard until one of the answers is given; null when the person
 * leaves without one. A question that comes meanwhile covers this one until it is answered.
 */
export function ask<Value>(question: Question<Value>): Promise<Value | null> {
  const { title, message = '', answers, isStacked, accepts, signal } = question;
  const id = `message-${++count}`;
  const dialog = document.createElement('dialog');
  dialog.className = 'dialog message-box';
  dialog.role = 'alertdialog';
  dialog.setAttribute('aria-labelledby', `${id}-title`);
  dialog.setAttribute('aria-describedby', `${id}-text`);

  return new Promise((resolve) => {
    let isOpen = true;
    const answer = (value: Value | null) => {
      if (isOpen && accepts?.(value) !== false) close(value);
    };
    const takeBack = () => close(null);
    const close = (value: Value | null) => {
      isOpen = false;
      signal?.removeEventListener('abort', takeBack);
      dialog.close();
      if (body instanceof Component) body.end();
      dialog.remove();
      resolve(value);
    };
    const body = question.body?.(answer);
    const button = ({ text, value, kind = '' }: Answer<Value>, index: number) =>
      html`<button
        type="button"
        class="button ${kind}"
        ?autofocus=${!body && index === answers.length - 1}
        @click=${() => answer(value)}
      >
        ${text}
      </button>`;
    render(
      html`${title ? html`<h2 id="${id}-title">${title}</h2>` : nothing}
        ${message ? html`<p id="${id}-text">${linesOf(message)}</p>` : nothing}
        ${body ? html`<div class="body">${body instanceof Component ? body.el : body}</div>` : nothing}
        <div class="footer ${isStacked ? 'below-each-other' : ''}">${answers.map(button)}</div>`,
      dialog,
    );
    dialog.addEventListener('cancel', (event) => {
      event.preventDefault();
      answer(null);
    });
    document.body.append(dialog);
    dialog.showModal();
    signal?.addEventListener('abort', takeBack);
    if (signal?.aborted) takeBack();
  });
}
