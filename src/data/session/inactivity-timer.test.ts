/*
 * Drives the idle timer through simulated minutes and checks when it asks, hides the page and
 * signs out. The rules it gets are stubs over the variables below, so a test changes the situation
 * by assigning to them. What the timer does ends up in the same variables, and a question stays
 * open until the test calls its answer or the timer aborts it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { showNoticesWith, type Message, type Notice } from '../request/notice';
import { InactivityTimer } from './inactivity-timer';

/**
 * The async variant also lets promises settle, so what follows an answer has run before the next
 * check.
 */
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000);

let happened: string[];
let questions: { message: Message; answer: (stays: boolean) => void }[];
let isSuppressed: boolean;
let isTyping: boolean;
/**
 * Hidings not yet taken back: 0 means that the page shows, and a missing or doubled restore would
 * leave another number.
 */
let hidden: number;
let timer: InactivityTimer;

beforeEach(() => {
  vi.useFakeTimers();
  happened = [];
  questions = [];
  isSuppressed = false;
  isTyping = false;
  hidden = 0;
  const confirm = (message: Message) =>
    new Promise<boolean>((answer) => {
      questions.push({ message, answer });
      // An aborted question resolves to false as well; the timer looks at the signal first, so
      // this isn't taken for a wish to sign out.
      message.signal!.addEventListener('abort', () => {
        happened.push('closed');
        answer(false);
      });
    });
  showNoticesWith({ confirm } as Partial<Notice> as Notice);
  timer = new InactivityTimer({
    isCounting: () => true,
    isSuppressed: () => isSuppressed,
    isTyping: () => isTyping,
    hideLockedOut: () => false,
    stay: () => void happened.push('stays'),
    hidePage() {
      hidden++;
      return () => void hidden--;
    },
    signOut: async () => void happened.push('signed out'),
  });
  timer.start();
});

afterEach(() => {
  timer.end();
  vi.useRealTimers();
});

test('twenty idle minutes ask, and a minute without an answer signs out and closes the question', async () => {
  await minutes(19);
  // Starting again resets the count: 38.9 minutes after the first start only 19.9 count, and the
  // next 0.2 cross the limit of 20.
  timer.start();
  await minutes(19.9);
  expect(questions).toHaveLength(0);
  await minutes(0.2);
  expect(questions[0]!.message).toMatchObject({
    title: 'Notice',
    message: 'Would you like to stay logged in?',
  });
  await minutes(1);
  expect(happened).toEqual(['closed', 'signed out']);
});

test.each([
  [true, 'stays'],
  [false, 'signed out'],
])('the answer %s counts at once and only once', async (answer, result) => {
  await minutes(20);
  questions[0]!.answer(answer);
  await minutes(5);
  expect(happened).toEqual([result]);
});

test('whoever is typing is asked once they pause, and has their minute from then on', async () => {
  isTyping = true;
  await minutes(22);
  expect([questions.length, hidden, happened]).toEqual([0, 0, []]);
  // While somebody types, each look holds the idle time at exactly 20 minutes. Half a minute after
  // the pause it is 20.5, enough for the question but short of the 21 that sign out.
  isTyping = false;
  await minutes(0.5);
  expect([questions.length, hidden, happened]).toEqual([1, 1, []]);
});

test('a device that has slept hides the page and asks at once, or signs out without a question', async () => {
  // Moves the clock without firing timers, as sleep does. 20.5 minutes still ask; the eight hours
  // further down are past 21 and sign out directly.
  vi.setSystemTime(Date.now() + 20.5 * 60_000);
  timer.look();
  expect([questions.length, hidden]).toEqual([1, 1]);
  questions[0]!.answer(true);
  await minutes(0.1);
  expect([happened, hidden]).toEqual([['stays'], 0]);

  vi.setSystemTime(Date.now() + 8 * 60 * 60_000);
  timer.look();
  expect([happened, questions.length, hidden]).toEqual([['stays', 'signed out'], 1, 1]);
  await minutes(0.1);
  expect(hidden).toBe(0);
});

test('a request during the question takes the sign-out back; the next question replaces the open one', async () => {
  await minutes(20);
  // Restarting leaves the question open but counts from zero, so it is the second question, 20
  // minutes later, that aborts the first.
  timer.start();
  await minutes(19);
  expect(happened).toEqual([]);
  await minutes(1);
  expect(questions).toHaveLength(2);
  expect(happened).toEqual(['closed']);
});

test('a page that keeps the session alive only postpones the question, also one that is open', async () => {
  isSuppressed = true;
  await minutes(40);
  // Suppression restarts the count at minutes 20 and 40, so the question is due 20 minutes from
  // here.
  isSuppressed = false;
  await minutes(19);
  expect(questions).toHaveLength(0);
  await minutes(1);
  expect(questions).toHaveLength(1);
  isSuppressed = true;
  await minutes(1);
  expect(happened).toEqual(['closed']);
});
