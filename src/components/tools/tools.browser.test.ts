/*
 * Follows a table of tools while its subject changes and while their pages are slow to come. Each
 * page waits until the test lets it go, and a stand-by for addItemToTab notes the titles of those
 * that really open. So the test decides whether a page comes before or after the next tap.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { number, record, text } from '../../data/record';
import { Component, create } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { type Coming, pages, setPages } from '../pages';
import { Tools, type Tool } from './tools';

const Machine = record('test_machine', { name: text(), parts: number() });
type Machine = InstanceType<typeof Machine>;

test('tools follow their subject, and open the page that was asked for last once', async () => {
  const waiting: (() => void)[] = [];
  const later = async (title: string) => {
    await new Promise<void>((come) => waiting.push(come));
    return create(Component, { title });
  };
  const tools: readonly Tool<Machine>[] = [
    { text: 'Parts', mark: ({ parts }) => parts, page: ({ name }) => later(`Parts of ${name}`) },
    { text: 'Repairs', when: ({ parts }) => parts > 1, page: () => later('Repairs') },
  ];
  const opened: string[] = [];
  const addItemToTab = async (coming: Coming) => {
    const added = await coming;
    // A page that nobody wants any more comes as null and leaves no title.
    if (added) opened.push(added.getTitle());
    added?.end();
  };
  setPages({ ...pages, addItemToTab });

  const subject = new Machine({ name: 'Dryer', parts: 0 });
  const { el } = mount(Tools, { subject, tools });
  const shown = () => [...el.querySelectorAll('button')].map((each) => each.textContent.trim());
  // With 0 parts, "Repairs" isn't offered and "Parts" bears no badge.
  expect(shown()).toEqual(['Parts']);
  subject.parts = 2;
  // "Parts2" is the text with its badge right behind it.
  await expect.poll(shown).toEqual(['Parts2', 'Repairs']);

  // Each tap raises the count, so of these three pages only the last still matches it; the others
  // are ended.
  for (const name of ['Repairs', 'Parts', 'Parts']) await page.getByRole('button', { name }).click();
  // The tools may move under a finger: the second half of a double tap then meets another one.
  el.querySelectorAll('button')[1]!.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }));
  for (const come of waiting) come();
  await expect.poll(() => opened).toEqual(['Parts of Dryer']);

  // They go back before the page has come, and open another one later.
  const tap = (name: string) => page.getByRole('button', { name }).click();
  await tap('Repairs');
  el.classList.add('card-leaving');
  waiting.at(-1)!();
  // Lets the page arrive while the card is still leaving; were the class removed earlier, the page
  // would count as wanted.
  await new Promise((resolve) => setTimeout(resolve));
  el.classList.remove('card-leaving');
  await tap('Parts');
  waiting.at(-1)!();
  // "Repairs" is missing, and the later "Parts" opens as usual.
  await expect.poll(() => opened).toEqual(['Parts of Dryer', 'Parts of Dryer']);
});
