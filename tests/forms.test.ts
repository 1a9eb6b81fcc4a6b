import type { Locator, Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, open } from './application';

interface EditedForm {
  readonly what: string;
  readonly user: string;
  readonly hash: string;
  /** The page that holds the form, as a selector. */
  readonly page: string;
  /** The way from the address to the form, also once everything in it has changed. */
  readonly way?: (page: Page) => Promise<unknown>;
  readonly save?: string;
  /** What finds another choice in a look-up; an "a" elsewhere. */
  readonly search?: Readonly<Record<string, string>>;
  /** Fields that may stay as they are. */
  readonly fixed?: readonly string[];
  /** Those that only the record says are needed, and those on which others depend. */
  readonly needed?: readonly string[];
}

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** A button behind a row, as the keyboard reaches it. */
async function editRow(page: Page, text: RegExp) {
  const edit = seen(page, '.swiped').filter({ hasText: text }).getByRole('button', { name: 'Edit' });
  await edit.focus();
  await edit.press('Enter');
}

/** Forms that edit what is saved. Each input in them is filled in, also one that comes later. */
const forms: readonly EditedForm[] = [
  {
    what: 'a customer’s contact',
    user: 'SALES',
    hash: 'customer/contacts/TX13/10000100',
    page: '.customer-page-contact',
    way: (page) => editRow(page, /kimberly\.o@|ada@mill/),
  },
  {
    what: 'a supplier’s contact',
    user: 'SALES',
    hash: 'vendors/supplier/30414/contacts',
    page: '.vendors-page-supplier-contact-info',
    way: (page) => editRow(page, /Susan Jackson|Ada Byron/),
  },
  {
    what: 'an activity',
    user: 'SALES',
    hash: 'activities/edit?activity=700351',
    page: '.activities-edit',
    search: { Customer: 'lone' },
    fixed: ['TQ Location'],
    needed: ['TQ Location', 'Customer'],
  },
  {
    what: 'a planned activity',
    user: 'SALES',
    hash: 'callPlans/31000/activities/edit/810000',
    page: '.sales-plans-page-edit-activity',
    fixed: ['Recurring'],
  },
  {
    what: 'an activity of an opportunity',
    user: 'SALES',
    hash: 'projects/00020401/tasks/20401-01',
    page: '.project-task-detail',
    way: (page) => button(page, 'Edit').click(),
    save: 'Done',
    search: { 'Assigned To': 'ng l' },
  },
  {
    what: 'a plant’s site',
    user: 'PLANTS',
    hash: 'qel/sites/4004/edit',
    page: '.plant-page-edit',
    needed: ['Site Name'],
  },
];

const inputsOf = (page: Page, { page: holder }: EditedForm) => seen(page, `${holder} :is(input, textarea)`);

/** What stands in each input, by its name. */
const read = (page: Page, form: EditedForm) =>
  inputsOf(page, form).evaluateAll((all) =>
    (all as HTMLInputElement[]).map((each) => {
      const isTicked = ['checkbox', 'radio'].includes(each.type);
      const name = each.ariaLabel || each.labels?.[0]?.textContent?.trim() || each.placeholder;
      return [name, isTicked ? each.checked : each.value] as const;
    }),
  );

const kindOf = (input: Locator) =>
  input.evaluate((each: HTMLInputElement) => ({
    name: each.ariaLabel || each.placeholder,
    kind: each.role || each.type,
    isPicked: each.readOnly,
    isRequired: !!each.closest('.required'),
  }));

async function choose(page: Page, input: Locator, text: string | null) {
  await input.click();
  if (text !== null) await input.fill(text);
  const [days, options] = ['.day:not(.other)[aria-pressed=false]', '[role=option]:not([aria-selected=true])'];
  await seen(page, `${days}, ${options}`).first().click();
  if (await button(page, 'DONE').count()) await button(page, 'DONE').click();
}

/** Enters something else, whatever kind of input it is. */
async function change(page: Page, input: Locator, { search, fixed }: EditedForm) {
  const { name, kind, isPicked } = await kindOf(input);
  if (fixed?.includes(name)) return;
  if (kind === 'radio') await input.check({ force: true });
  else if (kind === 'checkbox') await input.click({ force: true });
  else if (kind === 'range') await input.press('Home');
  else if (kind === 'combobox') await choose(page, input, isPicked ? null : (search?.[name] ?? 'a'));
  else {
    const mail = /mail/i.test(name) && 'ada@mill.example';
    await input.fill(mail || (kind === 'tel' ? '(428) 555-0199' : 'Ada Byron'));
    // It takes digits only.
    if (!(await input.inputValue())) await input.fill('17');
  }
}

/** Empties what may be empty. */
async function empty(input: Locator, { needed }: EditedForm) {
  const { name, kind, isRequired } = await kindOf(input);
  if (isRequired || needed?.includes(name) || ['radio', 'checkbox', 'range'].includes(kind)) return;
  if (kind !== 'combobox') return input.fill('');
  const clear = input.locator('xpath=ancestor::*[contains(@class, "field")][1]').getByLabel('Clear');
  // A look-up shows it only while somebody is in the field.
  if (await clear.count()) await clear.dispatchEvent('click');
}

test.each(forms)('what is typed for $what is what stands there afterwards', async (form) => {
  const page = await open('phone');
  const start = async () => {
    await page.goto('about:blank');
    await page.goto(`${inject('address')}#${form.hash}`);
    await form.way?.(page);
    await inputsOf(page, form).first().waitFor();
    await page.waitForLoadState('networkidle');
  };
  const asked: string[] = [];
  page.on('request', (each) => each.method() === 'POST' && asked.push(new URL(each.url()).pathname));
  const save = button(page, form.save ?? 'Save');
  const isSaved = async () => {
    await expect.poll(() => inputsOf(page, form).count()).toBe(0);
    await page.waitForLoadState('networkidle');
  };

  await continueAs(page, form.user);
  await start();
  const before = new Map(await read(page, form));
  for (let at = 0; at < (await inputsOf(page, form).count()); at++)
    await change(page, inputsOf(page, form).nth(at), form);
  const filled = await read(page, form);
  const same = filled.filter(([name, value]) => before.get(name) === value).map(([name]) => name);
  expect(same).toEqual(form.fixed ?? []);

  await page.getByRole('tab', { name: 'Home', exact: true }).click();
  const unsaved = page.getByRole('alertdialog', { name: 'Unsaved Changes' });
  await unsaved.getByRole('button', { name: 'No' }).click();

  asked.length = 0;
  await page.route(/\/json\//, (each) => each.fulfill({ status: 500 }));
  await save.click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await page.unroute(/\/json\//);
  expect(await read(page, form)).toEqual(filled);
  const [saving] = asked.splice(0);
  await save.dblclick();
  await isSaved();
  expect(asked.filter((each) => each === saving)).toHaveLength(1);
  await start();
  await expect.poll(() => read(page, form)).toEqual(filled);

  for (let at = 0; at < (await inputsOf(page, form).count()); at++)
    await empty(inputsOf(page, form).nth(at), form);
  const emptied = await read(page, form);
  await save.click();
  await isSaved();
  await start();
  await expect.poll(() => read(page, form)).toEqual(emptied);
});

/** Records whose sections have a page each, and are saved together. */
const sectioned: readonly EditedForm[] = [
  {
    what: 'a lead',
    user: 'SALES',
    hash: 'leads/40002/detail',
    page: '.section-page',
    way: async (page) => {
      await button(page, 'Actions').click();
      await button(page, 'Edit Lead').click();
    },
  },
];

test.each(sectioned)(
  'what is typed in the sections of $what is what stands there afterwards',
  async (form) => {
    const page = await open('phone');
    const edits = button(page, 'EDIT');
    const [done, inputs] = [button(page, 'Done'), inputsOf(page, form)];
    const start = async () => {
      await page.goto('about:blank');
      await page.goto(`${inject('address')}#${form.hash}`);
      await form.way?.(page);
      await edits.first().waitFor();
      await page.waitForLoadState('networkidle');
    };
    /** What stands in each section once something was done to its inputs. */
    const sections = async (act?: (input: Locator) => Promise<unknown>) => {
      const all: unknown[] = [];
      for (let section = 0; section < (await edits.count()); section++) {
        await edits.nth(section).click();
        await done.waitFor();
        for (let at = 0; act && at < (await inputs.count()); at++) await act(inputs.nth(at));
        await page.waitForLoadState('networkidle');
        all.push(await read(page, form));
        await (act ? done : button(page, 'Back')).click();
        await done.waitFor({ state: 'detached' });
      }
      return all;
    };
    const save = async () => {
      await button(page, 'Save').click();
      const yes = page.getByRole('alertdialog').getByRole('button', { name: /^(Yes|OK)$/ });
      await yes.click();
      await page.waitForLoadState('networkidle');
    };

    await continueAs(page, form.user);
    await start();
    for (const act of [
      (input: Locator) => change(page, input, form),
      (input: Locator) => empty(input, form),
    ]) {
      const entered = await sections(act);
      await save();
      await start();
      // The names of codes may come after the page.
      await expect.poll(() => sections()).toEqual(entered);
    }
  },
);
