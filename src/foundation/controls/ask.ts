import { nothing, render, type TemplateResult } from 'lit-html';
import { html } from '../template';
import { isTyping, isWithinText } from '../typing';
import { Component, create, Panel } from '../component';
import './ask.css';
import type { ButtonKind } from './button';
import { whenMeant } from './touch';

/** Text, never markup; of a list each text stands on a line of its own. */
export type MessageText = string | readonly string[] | TemplateResult;

export interface Answer<Value> {
  readonly text: string;
  readonly value: Value;
  readonly kind?: ButtonKind;
}

export interface Question<Value> {
  readonly title?: string;
  readonly message?: MessageText;
  /** Stands below the message and may answer by itself; a component ends with the message box. */
  readonly body?: (answer: (value: Value | null) => void) => Component | TemplateResult;
  /** The last answer has the keyboard; of several none has it while somebody is within a text, where a blank would press it. */
  readonly answers: readonly Answer<Value>[];
  /** The answers stand one below the other. */
  readonly isStacked?: boolean;
  /** The box stays while this refuses an answer. */
  readonly accepts?: (value: Value | null) => boolean;
  /** Takes the question back: the box goes without an answer. */
  readonly signal?: AbortSignal;
  /** Whoever comes next may answer it as well. */
  readonly isForAnybody?: boolean;
}

const linesOf = (message: MessageText) =>
  Array.isArray(message) ? message.map((line: string) => html`<span>${line}</span>`) : message;

const endBody = (body: unknown) => body instanceof Component && body.end();

let count = 0;
const open = new Map<() => void, Question<any>>();
/** They come once nobody types. */
const waiting = new Set<Question<any>>();

/** Somebody is asked, above everything else. */
export const isAsked = () => open.size > 0;

function takeBackAll(isMeant: (question: Question<any>) => boolean) {
  open.forEach((each, takeBack) => isMeant(each) && takeBack());
  waiting.forEach((each) => isMeant(each) && waiting.delete(each));
}

/** Whoever comes next must not answer what somebody else was asked. */
export const takeBackQuestions = () => takeBackAll(({ isForAnybody }) => !isForAnybody);

/**
 * Nobody says yes at another account to what they were asked at the one before. What they only read stays, and so does
 * what whoever has asked takes back by themselves.
 */
export const takeBackChoices = () =>
  takeBackAll(({ answers, signal, isForAnybody }) => answers.length > 1 && !signal && !isForAnybody);

/**
 * Asks on top of everything and holds the keyboard until one of the answers is given; null when the person
 * leaves without one. A question that comes meanwhile covers this one until it is answered. Whoever types goes on until
 * they pause: the rest of a number would be lost, and its Enter would answer.
 */
export async function ask<Value>(question: Question<Value>): Promise<Value | null> {
  if (isTyping()) {
    waiting.add(question);
    while (isTyping()) await new Promise((later) => setTimeout(later, 100));
    if (!waiting.delete(question) || question.signal?.aborted) {
      endBody(question.body?.(() => {}));
      return null;
    }
  }
  const { title = '', message, answers, isStacked, accepts, signal } = question;
  const box = create(Panel, { title, cls: 'message-box', hideOnMaskTap: false, destroyOnHide: true });
  const id = `message-${++count}`;
  box.el.role = 'alertdialog';
  box.el.setAttribute('aria-describedby', id);

  return new Promise((resolve) => {
    let given: Value | null = null;
    let isTakenBack = false;
    const answer = (value: Value | null) => {
      given = value;
      box.hide();
      given = null;
    };
    box.on('beforehide', () => isTakenBack || accepts?.(given) !== false);
    const takeBack = () => {
      isTakenBack = true;
      box.hide();
    };
    box.on('hide', () => {
      signal?.removeEventListener('abort', takeBack);
      open.delete(takeBack);
      endBody(body);
      resolve(given);
    });

    const body = question.body?.(answer);
    /** Whoever goes on typing hasn't seen the message yet, and would answer by the next blank or Enter. */
    const leaveAnswer = ({ key }: KeyboardEvent) => /^\S$/.test(key) && box.el.focus();
    const hasKeyboard = !body && (answers.length === 1 || !isWithinText());
    const button = ({ text, value, kind }: Answer<Value>, index: number) =>
      html`<button
        type="button"
        class="button ${kind ?? ''}"
        ?autofocus=${hasKeyboard && index === answers.length - 1}
        @keydown=${leaveAnswer}
        @click=${whenMeant(() => answer(value))}
      >
        ${text}
      </button>`;
    render(
      html`${title ? html`<h2>${title}</h2>` : nothing}
        ${message ? html`<p id=${id}>${linesOf(message)}</p>` : nothing}
        ${body ? html`<div class="body">${body instanceof Component ? body.el : body}</div>` : nothing}
        <div class="footer ${isStacked ? 'below-each-other' : ''}">${answers.map(button)}</div>`,
      box.el,
    );
    box.show();
    open.set(takeBack, question);
    signal?.addEventListener('abort', takeBack);
    if (signal?.aborted) takeBack();
  });
}
