/*
 * Drives messages, prompts and the load mask through the page by clicks and keys, with made-up
 * events where the detail of a click or its timing matters. A test holds on to the promise of a
 * dialog, acts on the page, and awaits the promise only then; awaited first, it would wait for an
 * answer that nobody gives. The document, its focus and the mask are shared, so added fields are
 * removed and dialogs answered before a test ends.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Panel } from '../component';
import { mount } from '../testing/mount';
import { Button } from './button';
import { hidePage } from './hidden-page';
import { mask, unmask } from './mask';
import { alert, confirm, showError } from './messages';
import { prompt } from './prompt';

// The last test ends with the mask on, and a failed one may do so too; left there, it would stop
// the taps of the next.
afterEach(unmask);

/**
 * Without exact, a name matches as a part of a longer one and in either case, so "No" could meet
 * other buttons.
 */
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();

test('a question answers yes or no, gives the keyboard back, and shows texts as texts', async () => {
  const button = mount(Button, { text: 'Remove' });
  button.el.focus();
  const answers: boolean[] = [];
  for (const act of [() => tap('Yes'), () => tap('No'), () => userEvent.keyboard('{Escape}')]) {
    const answer = confirm({ title: 'Remove Item', message: '<b>5</b> x <img src=x>' });
    // Nothing is awaited since the call, so the question has to be open and hold the keyboard by
    // the time confirm returns.
    expect(document.activeElement?.textContent?.trim()).toBe('Yes');
    // Read as markup, the text would lose its tags here and come out as "5 x ".
    expect(document.querySelector('dialog p')?.textContent).toBe('<b>5</b> x <img src=x>');
    await act();
    answers.push(await answer);
    expect(document.activeElement).toBe(button.el);
  }
  expect(answers).toEqual([true, false, false]);
  expect(document.querySelector('dialog')).toBeNull();
});

test('a message can be read in a small window that is enlarged fourfold', async () => {
  await page.viewport(320, 147);
  // The size of the window outlasts a test, so it is put back even when an expectation fails.
  onTestFinished(() => page.viewport(400, 800));
  const names = ['Customer Contact', 'Customer Email', 'Yearly Quantity', 'Problem Solution'];
  const read = alert({ title: 'Required Fields', message: names.join('\n') });
  const { bottom, height } = document.querySelector('dialog p')!.getBoundingClientRect();
  expect(height).toBeGreaterThan(40);
  // The button has to begin where the text ends or below; higher up it would cover the lines.
  expect(document.activeElement!.getBoundingClientRect().top).toBeGreaterThanOrEqual(bottom);
  await tap('OK');
  await read;
});

test('the second half of a double tap answers no question that it has opened', async () => {
  let answer: Promise<boolean> | undefined;
  const { el } = mount(Button, {
    text: 'Remove',
    handler: () => void (answer = confirm({ title: 'Remove' })),
  });
  el.click();
  const yes = document.activeElement!;
  const tapAgain = (detail: number) => yes.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
  // A script's click has detail 0, so this 2 is what marks the second half of a double tap.
  tapAgain(2);
  expect(document.querySelectorAll('dialog[open]').length).toBe(1);
  // Both made-up clicks lie at 0,0, so only time can tell them apart: 750 ms is past the 700
  // within which touch.ts takes a click for a hasty one.
  await new Promise((done) => setTimeout(done, 750));
  tapAgain(1);
  expect(await answer).toBe(true);
});

test('Enter that is pressed twice reads a message, and does not do again what has led to it', async () => {
  let added = 0;
  const add = () => {
    added++;
    return alert({ title: 'Item added' });
  };
  const { el } = mount(Button, { text: 'Add to Cart', handler: add });
  el.focus();
  // What the key does to a button, without the time that it takes on a busy machine.
  const pressEnter = () => (document.activeElement as HTMLElement).click();
  // The first press adds and the second reads the message. The third and fourth meet the button
  // again, but too soon after a message with a single answer; isMeant refuses them and counts its
  // 700 ms anew from each.
  for (let each = 0; each < 4; each++) {
    pressEnter();
    // Lets the message close and the keyboard return before the next press looks for the focused
    // element.
    await new Promise((done) => setTimeout(done));
  }
  expect([added, document.activeElement]).toEqual([1, el]);
  await new Promise((done) => setTimeout(done, 750));
  await userEvent.keyboard('{Enter}');
  expect(added).toBe(2);
  await userEvent.keyboard('{Enter}');
});

test('whoever answers questions by Enter goes on at once', async () => {
  let asked = 0;
  const remove = () => {
    asked++;
    return confirm({ message: 'Remove it?' });
  };
  mount(Button, { text: 'Remove', handler: remove }).el.focus();
  await userEvent.keyboard('{Enter}{Enter}{Enter}{Enter}');
  // Enter asks, answers, asks and answers. A question has two buttons, so the rule that holds back
  // a hasty Enter after a lone OK doesn't apply.
  expect(asked).toBe(2);
});

test('a message that comes later stands before the first until it is read', async () => {
  const first = alert({ title: 'First' });
  const second = showError(['One', 'Two']);
  await expect.element(page.getByText('First')).not.toBeVisible();
  // Finds a single OK only because the first message is out of sight; two visible ones would make
  // the name ambiguous.
  await tap('OK');
  await second;
  await expect.element(page.getByText('First')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await first;
});

test('whoever was asked over a hidden page types on where they were', async () => {
  const field = document.createElement('input');
  document.body.append(field);
  field.focus();
  await userEvent.keyboard('1{Escape}');
  const showPage = hidePage();
  const question = confirm({ message: 'Would you like to stay logged in?' });
  await tap('Yes');
  expect(await question).toBe(true);
  showPage();
  await userEvent.keyboard('2');
  // Nobody has clicked the field again, so "12" shows that the keyboard came back to it, with the
  // caret behind the 1.
  expect(field.value).toBe('12');
  field.remove();
});

test('a message that comes while somebody types waits for a pause, and goes unseen when it is taken back', async () => {
  const field = document.createElement('input');
  document.body.append(field);
  field.focus();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  await userEvent.keyboard('1');
  const question = confirm({ title: 'Connection Lost' });
  const end = new AbortController();
  const takenBack = alert({ title: 'Gone by then', signal: end.signal });
  // Taken back while it still waits for the pause, the message never opens, yet its promise has to
  // settle or the await below would hang.
  end.abort();
  await userEvent.keyboard('2');
  expect([field.value, document.querySelector('dialog')]).toEqual(['12', null]);
  clock.mockRestore();
  await takenBack;
  await expect.element(page.getByText('Connection Lost')).toBeVisible();
  // They have paused, and go on without a look.
  await userEvent.keyboard(' 3{Enter}');
  await tap('No');
  expect(await question).toBe(false);
  await userEvent.keyboard('0');
  // The field held "12" before the question. The " 3" typed over it is lost, its Enter has
  // answered nothing, and the 0 lands behind the 12.
  expect(field.value).toBe('120');

  // Enter and taps ask for what comes then.
  for (const act of [
    () => userEvent.keyboard('3{Enter}'),
    () => userEvent.keyboard('4').then(() => document.body.click()),
  ]) {
    await act();
    const answer = alert({ title: 'Enter 4 or less' });
    // Enter, or a click outside the field, ends the typing at once, so this message is open
    // without an await, unlike the question above.
    expect(document.activeElement?.textContent?.trim()).toBe('OK');
    await userEvent.keyboard('{Enter}');
    await answer;
  }

  const late = alert({ title: 'The line was not saved' });
  // By now they read the next item from their list.
  await userEvent.keyboard('12{Enter}');
  // There is an OK to tap only if the digits and Enter typed just before have left the message
  // standing.
  await tap('OK');
  await late;
  field.remove();
});

test('a panel that opens meanwhile stays behind the message', async () => {
  const message = alert({ title: 'Request Timeout' });
  const panel = mount(Panel, { open: true, edge: 'right', title: 'Actions' });
  await userEvent.keyboard('{Enter}');
  await message;
  // The message kept the keyboard while the panel opened, and hands it to the panel instead of to
  // what lay below.
  expect([panel.getOpen(), panel.el.contains(document.activeElement)]).toEqual([true, true]);
});

test('a prompt answers the text, refuses an empty one where it is required, and null when cancelled', async () => {
  const given: (string | null)[] = [];
  const ask = async () =>
    given.push(await prompt({ title: 'Name', placeholder: 'List name', isRequired: true }));
  mount(Button, { text: 'Save', handler: () => void ask() });
  await tap('Save');
  // The empty text is refused and the field gets the keyboard back, which is why the next line can
  // type without a click.
  await tap('OK');
  await userEvent.keyboard('Spares{Enter}');
  expect(given).toEqual(['Spares']);
  // Had the Enter that gave the text also pressed Save, a second prompt would stand here.
  expect(document.querySelector('dialog')).toBeNull();
  const refused = prompt({ title: 'Name', value: 'Spares' });
  await tap('Cancel');
  expect(await refused).toBeNull();
});

test('the load mask stops taps and keys at once, and a message is still answered', async () => {
  let taps = 0;
  const button = mount(Button, { text: 'Order', handler: () => taps++ });
  button.el.focus();
  mask();
  const { x, y } = button.el.getBoundingClientRect();
  // A point just within the button's corner; what lies on top there is what a finger would meet.
  const cover = document.elementFromPoint(x + 5, y + 5)!;
  expect(cover.contains(button.el)).toBe(false);
  // Too short a wait to be shown, but to whoever taps.
  expect(getComputedStyle(cover).opacity).toBe('0');
  cover.dispatchEvent(new PointerEvent('pointerdown'));
  expect(getComputedStyle(cover).opacity).toBe('1');
  await userEvent.keyboard('{Enter}');
  expect(taps).toBe(0);
  // Whoever fills in a form types on, but sends nothing.
  const fields = [document.createElement('input'), document.createElement('input')];
  button.el.after(...fields);
  // Counts into the same number as the button, so one zero shows that Enter has reached neither
  // the button nor a field.
  for (const each of fields) each.addEventListener('keydown', ({ key }) => key === 'Enter' && taps++);
  fields[0]!.focus();
  await userEvent.keyboard('ab{Enter}');
  // As after a choice by Enter
  fields[0]!.inputMode = 'none';
  await userEvent.keyboard('{Tab}cd');
  expect([fields.map(({ value }) => value), taps]).toEqual([['ab', 'cd'], 0]);
  for (const each of fields) each.remove();
  button.el.focus();
  const message = alert({ title: 'Over it' });
  await userEvent.keyboard('{Enter}');
  await message;
  unmask();
  await userEvent.keyboard('{Enter}');
  // Exactly one: the Enter that read the message hasn't pressed the button as well, and the
  // keyboard is back on it.
  expect(taps).toBe(1);
});

test('the load mask covers an open panel too, and stays when the panel closes', async () => {
  const panel = mount(Panel, { open: true });
  const button = mount(Button, { text: 'Sign In' });
  panel.el.append(button.el);
  mask('Signing in');
  const covered = () => {
    const { x, y } = button.el.getBoundingClientRect();
    return document.elementFromPoint(x + 5, y + 5)?.textContent;
  };
  expect(covered()).toBe('Signing in');
  // Taken out of the panel first, so that it still has a place to measure once the panel is
  // hidden.
  document.body.append(button.el);
  panel.hide();
  await expect.poll(covered).toBe('Signing in');
});
