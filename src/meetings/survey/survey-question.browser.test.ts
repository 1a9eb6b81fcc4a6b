/*
 * Mounts SurveyQuestion in a real browser and checks what it writes, what it requires and whether
 * its inputs fit a narrow width. The slider test hands over finished inputs; the others start from
 * plain question data and go through Question.read and inputsOf.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { mount } from '../../foundation/testing/mount';
import { inputsOf } from './inputs';
import { Question } from './survey';
import { SurveyQuestion } from './survey-question';

test('a slider that begins at 0 is an answer once somebody has moved it, or has to answer', async () => {
  const answers: Record<string, unknown> = {};
  const input = { kind: 'slider', member: 'text', initial: 0 } as const;
  const inputs = [
    { ...input, entry: 'free', errorName: 'Free' },
    { ...input, entry: 'needed', errorName: 'Needed', required: true },
  ];
  mount(SurveyQuestion, {
    asked: { label: 'How much?', header: [], rows: [{ text: '', layout: 'below', inputs }] },
    // This only records what is written. Nothing is handed back to the question, whose own answers
    // stay empty.
    answer: (entry, _member, value) => void (answers[entry] = value),
  });
  // Directly after mounting only the required slider has written its 0. The free one has no entry,
  // although its thumb stands at 0 too.
  expect(answers).toEqual({ needed: 0 });
  // The typed 0 counts even though the thumb already stood there, because the value was still
  // null.
  await userEvent.fill(page.getByRole('textbox', { name: 'Free' }), '0');
  expect(answers).toEqual({ free: 0, needed: 0 });
});

test('whoever has to answer and chooses their own words writes them', () => {
  const answers = { choices: [{ id: 'a' }], other: { id: 'o', text: 'Else', is_answer_choice: true } };
  // An empty object for required reads as true, since any object does.
  const asked = inputsOf(Question.read({ family: 'single_choice', required: {}, answers }));
  const missing = (choice_id: string) => {
    const question = mount(SurveyQuestion, { asked, answers: { single: { choice_id } }, answer: () => {} });
    return question.validate().required;
  };
  // With 'a' chosen nothing is missing. With 'other' chosen the empty field for own words is, and
  // it is reported by its label.
  expect([missing('a'), missing('other')]).toEqual([[], ['Else']]);
});

test('own words that are too long keep nobody from another choice', async () => {
  const other = { id: 'o', text: 'Else', is_answer_choice: true, num_chars: 5 };
  const question = mount(SurveyQuestion, {
    asked: inputsOf(Question.read({ family: 'single_choice', answers: { choices: [{ id: 'a' }], other } })),
    answers: { single: { choice_id: 'other' } },
    // Hands each change back as the owner of a question has to, so that the field and its
    // validation see what was typed.
    answer: (entry, member, value) =>
      question.setAnswers({ ...question.getAnswers(), [entry]: { [member]: value } }),
  });
  await userEvent.fill(page.getByRole('textbox', { name: 'Else' }), 'Neither');
  // 'Neither' has seven characters where num_chars allows five.
  expect(question.validate().errors).toEqual(['Enter at most 5 characters']);
  // The long text remains in the answers; the other choice alone lifts the limit.
  question.setAnswers({ ...question.getAnswers(), single: { choice_id: 'a' } });
  expect(question.validate().errors).toEqual([]);
});

test('a phone has room for what is chosen in a table of menus', async () => {
  const cols = ['Price', 'Stock'].map((text) => ({
    id: text,
    text,
    choices: [{ id: 'a', text: 'Sometimes' }],
  }));
  const question = {
    family: 'matrix',
    subtype: 'menu',
    answers: { rows: [{ id: 'r', text: 'Belts' }], cols },
  };
  const answers = { r_Price: { choice_id: 'a' } };
  mount(SurveyQuestion, { asked: inputsOf(Question.read(question)), answers, answer: () => {} });
  const chosen = page.getByRole('combobox', { name: 'Price' });
  // Waits until the choice is shown, since measuring an empty field would prove nothing.
  await expect.element(chosen).toHaveValue('Sometimes');
  const { scrollWidth, clientWidth } = chosen.element();
  // Text wider than its field would make scrollWidth the larger of the two, so equal widths mean
  // that 'Sometimes' is shown in full.
  expect(scrollWidth).toBe(clientWidth);
});

test.each([
  { count: 10, width: 368 },
  { count: 5, width: 288 },
])('a phone $width wide shows each of $count marks', ({ count, width }) => {
  const choices = Array.from({ length: count }, (_, at) => ({ id: `c${at}`, position: at + 1 }));
  const question = {
    family: 'matrix',
    subtype: 'rating',
    display_options: { display_type: 'emoji' },
    answers: { rows: [{ id: 'r', text: 'Technical presentations' }], choices },
  };
  const { el } = mount(SurveyQuestion, { asked: inputsOf(Question.read(question)), answer: () => {} });
  // The width is set on the question itself, and the marks are measured only afterwards.
  el.style.inlineSize = `${width}px`;
  const marks = [...el.querySelectorAll('.tq-rating .choice')].map((each) => each.getBoundingClientRect());
  // Checked first because Math.max of no marks is -Infinity, which would pass the comparison
  // below.
  expect(marks).toHaveLength(count);
  expect(Math.max(...marks.map(({ right }) => right))).toBeLessThanOrEqual(el.getBoundingClientRect().right);
});
