import type { Locator, Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, lookAtIt, open, place } from './application';

interface EditedForm {
  readonly what: string;
  readonly user: string;
  readonly hash: string;
  /** The page that holds the form, as a selector. */
  readonly page: string;
  /** What has to be there before the record can be edited. */
  readonly begin?: (page: Page) => Promise<unknown>;
  /** The way from the address to the form, also once everything in it has changed. */
  readonly way?: (page: Page) => Promise<unknown>;
  /** What opens its sections: each has a page, which "Done" leaves, and all are saved together. */
  readonly sections?: RegExp;
  /** What is tapped to save; the last button sends. */
  readonly save?: readonly string[];
  /** What finds another choice in a look-up; an "a" elsewhere. */
  readonly search?: Readonly<Record<string, string>>;
  /** Fields that may stay as they are. */
  readonly fixed?: readonly string[];
  /** Those that only the record says are needed, and those on which others depend. */
  readonly needed?: readonly string[];
  /** Those that only tell of the change. */
  readonly passing?: readonly string[];
}

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** A button behind a row, as the keyboard reaches it. */
async function editRow(page: Page, text: RegExp) {
  const edit = seen(page, '.swiped').filter({ hasText: text }).getByRole('button', { name: 'Edit' });
  await edit.focus();
  await edit.press('Enter');
}

async function addToCart(page: Page) {
  await page.goto(`${inject('address')}#products/detail?itemNo=00100020`);
  await button(page, 'Add to Cart').click();
  await button(page, 'OK').click();
}

async function openOrder(page: Page) {
  const number = await place(page, 'Quote', '10273900');
  await page.goto(`${inject('address')}#orders/lines?tqLoc=TX13&orderTypeCd=Q&orderCtlNo=${number}`);
  await button(page, 'Actions').click();
  await button(page, 'Open OCN').click();
  await page.getByRole('heading', { name: /^Cart -/ }).waitFor();
}

async function openHeader(page: Page) {
  await button(page, 'Actions').click();
  await button(page, 'Order Header').click();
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
    what: 'a planned meeting',
    user: 'SALES',
    hash: 'callPlans/31001/activities/edit/810004',
    page: '.sales-plans-page-edit-activity',
    fixed: ['Recurring'],
  },
  {
    what: 'an activity of an opportunity',
    user: 'SALES',
    hash: 'projects/00020401/tasks/20401-01',
    page: '.project-task-detail',
    way: (page) => button(page, 'Edit').click(),
    save: ['Done'],
    search: { 'Assigned To': 'ng l' },
  },
  {
    what: 'a plant’s site',
    user: 'PLANTS',
    hash: 'qel/sites/4004/edit',
    page: '.plant-page-edit',
    needed: ['Site Name'],
  },
  {
    what: 'a machine',
    user: 'SALES',
    hash: 'qel/sites/4001/machines/5013/edit',
    page: '.plant-page-edit',
    needed: ['Press Description'],
  },
  {
    what: 'where a machine is',
    user: 'SALES',
    hash: 'qel/sites/4001/machines/5013/location/edit',
    page: '.plant-page-edit',
  },
  {
    what: 'an asset',
    user: 'SALES',
    hash: 'qel/sites/4001/assets/5038/edit',
    page: '.plant-page-edit',
    // What is inactive leaves the site, which has one customer.
    search: { 'Select Status': 'spare' },
    fixed: ['Select Customer'],
    needed: ['Asset Description', 'Select Type', 'Select Customer', 'Serial Number'],
  },
  {
    what: 'where an asset is',
    user: 'SALES',
    hash: 'qel/sites/4001/assets/5038/location/edit',
    page: '.plant-page-edit',
    passing: ['Transaction Type', 'Transaction Number'],
  },
  {
    what: 'a saving',
    user: 'SALES',
    hash: 'costsavings/edit/20800/tx13',
    page: '.cost-savings-panel-item-information',
    search: { 'Torvek Contact': 'ng l', 'Customer Contact': 'karen', 'Supplier Manufacturer (Opt)': 'halv' },
    save: ['Continue', 'Save'],
  },
  {
    what: 'an entry of the address book',
    user: 'buyer@lonestar.example',
    hash: 'cart',
    page: '.om-page-user-address',
    begin: addToCart,
    way: async (page) => {
      await button(page, 'Order').click();
      await button(page, 'EDIT').click();
      await editRow(page, /13059|Ada/);
    },
  },
  {
    what: 'the header of an order',
    user: 'SALES',
    hash: 'cart',
    page: '.om-page-int-order-header',
    begin: openOrder,
    way: openHeader,
  },
  {
    what: 'where else an order is shipped',
    user: 'SALES',
    hash: 'cart',
    page: '.om-page-int-ship-to-override',
    begin: openOrder,
    way: async (page) => {
      await openHeader(page);
      await button(page, /^Ship To Override/).click();
    },
    // Nobody knows the county of such an address.
    fixed: ['County', 'Export'],
  },
  {
    what: 'a lead',
    user: 'SALES',
    hash: 'leads/40002/detail',
    page: '.section-page',
    way: async (page) => {
      await button(page, 'Actions').click();
      await button(page, 'Edit Lead').click();
    },
    sections: /^EDIT$/,
    search: { Manufacturer: 'halv' },
    // Without them their rows go.
    needed: ['Manufacturer', 'Product Group'],
  },
  {
    what: 'an opportunity',
    user: 'REGION',
    hash: 'projects/00020401/details',
    page: '.section-page',
    // Its lists are offered before it has come.
    way: (page) => button(page, 'EDIT').first().waitFor(),
    sections: /^(EDIT|Product Groups.*|Manufacturers.*)$/,
    save: ['Save', 'Yes'],
    search: {
      'TQ Location': 'rg13',
      Customer: 'bluewater',
      'Torvek Industries Owner': 'ng l',
      'Customer Owner': 'linda',
      'Confidence Level': 'high',
      Manufacturer: 'halv',
    },
    // Another one has customers of its own.
    fixed: ['Type'],
  },
  {
    what: 'an alert rule',
    user: 'SALES',
    hash: 'alerts/edit/100',
    page: '.section-page',
    sections: /^EDIT$/,
    save: ['Save', 'Yes'],
    search: { Frequency: 'Weekly' },
    fixed: ['Category', 'Type', 'ULDA/Mobile'],
  },
];

const inputsOf = (page: Page, { page: holder }: EditedForm) => seen(page, `${holder} :is(input, textarea)`);

type Entered = (readonly [name: string, value: string | boolean])[];

/** What stands in each input, by its name. */
const read = (page: Page, form: EditedForm): Promise<Entered> =>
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
    isFirst: document.querySelector(`input[name="${each.name}"]`) === each,
    isRequired: !!each.closest('.required'),
  }));

async function choose(page: Page, input: Locator, text: string, isTyped: boolean) {
  const before = await input.inputValue();
  await input.click();
  if (isTyped && text) await input.fill(text);
  const [days, options] = [
    '.day:not(.other):enabled[aria-pressed=false]',
    ':is([role=option], [role=treeitem]):not([aria-selected=true])',
  ];
  const offered = seen(page, `${days}, ${options}`);
  const wanted = offered.filter({ hasText: text, hasNotText: before || undefined }).first();
  // On the last day of a month, those that are left stand on the next page.
  const later = page.getByRole('dialog', { name: 'Select Date' }).getByLabel('Next');
  if ((await later.count()) && !(await offered.count())) await later.click();
  // What was offered before the search may go under the finger.
  const isTapped = () =>
    wanted.click({ timeout: 5000 }).then(
      () => true,
      () => false,
    );
  await expect.poll(isTapped).toBe(true);
  if (await button(page, 'DONE').count()) await button(page, 'DONE').click();
  await expect.poll(() => offered.count()).toBe(0);
}

const tickAnother = (radio: Locator) =>
  radio.evaluate(({ name }: HTMLInputElement) =>
    document.querySelector<HTMLElement>(`input[name="${name}"]:not(:checked)`)!.click(),
  );

/** Enters something else, whatever kind of input it is. */
async function change(page: Page, input: Locator, { search, fixed }: EditedForm) {
  const { name, kind, isPicked, isFirst } = await kindOf(input);
  if (fixed?.includes(name)) return;
  if (kind === 'radio') await (isFirst && tickAnother(input));
  else if (kind === 'checkbox') await input.click({ force: true });
  else if (kind === 'range') await input.press('Home');
  else if (kind === 'combobox') await choose(page, input, search?.[name] ?? (isPicked ? '' : 'a'), !isPicked);
  else {
    const before = await input.inputValue();
    const mail = /mail/i.test(name) && 'ada@mill.example';
    await input.fill(mail || (kind === 'tel' ? '(428) 555-0199' : 'Ada Byron'));
    // Some take digits only.
    if (['', before].includes(await input.inputValue())) await input.fill('17');
  }
}

/** Empties what may be empty. */
async function empty(page: Page, input: Locator, form: EditedForm) {
  const { needed, passing } = form;
  const { name, kind, isRequired } = await kindOf(input);
  if (passing?.includes(name)) return change(page, input, form);
  if (isRequired || needed?.includes(name) || ['radio', 'checkbox', 'range'].includes(kind)) return;
  if (kind !== 'combobox') return input.fill('');
  const clear = input.locator('xpath=ancestor::*[contains(@class, "field")][1]').getByLabel('Clear');
  // A look-up shows it only while somebody is in the field.
  if (await clear.count()) await clear.dispatchEvent('click');
}

test.each(forms)('what is typed for $what is what stands there afterwards', async (form) => {
  const page = await open('phone');
  const { save = ['Save'] } = form;
  /** A step of its own comes before the last button. */
  const isReviewed = !form.sections && save.length > 1;
  const [inputs, done, sections] = [
    inputsOf(page, form),
    button(page, 'Done'),
    button(page, form.sections ?? ''),
  ];
  const start = async () => {
    await page.goto('about:blank');
    await page.goto(`${inject('address')}#${form.hash}`);
    await form.way?.(page);
    await (form.sections ? sections : inputs).first().waitFor();
    await page.waitForLoadState('networkidle');
  };
  const add = button(page, /^Add (Manufacturer|Product Group)$/);
  const visit = async (act?: (input: Locator) => unknown) => {
    // A list without entries gets one.
    if (act && !(await inputs.count()) && (await add.count())) await add.click();
    for (let at = 0; act && at < (await inputs.count()); at++) await act(inputs.nth(at));
    return read(page, form);
  };
  /** What stands in all inputs once something was done to each. */
  const all = async (act?: (input: Locator) => unknown) => {
    if (!form.sections) return visit(act);
    const entered: Entered = [];
    for (let at = 0; at < (await sections.count()); at++) {
      await sections.nth(at).click();
      await done.waitFor();
      await page.waitForLoadState('networkidle');
      entered.push(...(await visit(act)));
      await (act ? done : button(page, 'Back')).click();
      await done.waitFor({ state: 'detached' });
    }
    return entered;
  };
  const kept = (entered: Entered) => entered.filter(([name]) => !form.passing?.includes(name));
  const asked: string[] = [];
  page.on('request', (each) => each.method() === 'POST' && asked.push(new URL(each.url()).pathname));
  const tapSave = async (clickCount = 1) => {
    for (const name of save) {
      if (isReviewed) await lookAtIt(page);
      await button(page, name).last().click({ clickCount });
    }
  };
  const isSaved = async () => {
    if (form.sections || isReviewed) await button(page, /^(OK|Close)$/).click();
    else await inputs.first().waitFor({ state: 'hidden' });
    await page.waitForLoadState('networkidle');
  };

  await continueAs(page, form.user);
  await form.begin?.(page);
  await start();
  const before = (await all()).map(String);
  const filled = await all((input) => change(page, input, form));
  const changed = filled.filter((each) => !before.includes(String(each))).map(([name]) => name);
  const same = new Set(filled.map(([name]) => name).filter((name) => !changed.includes(name)));
  expect([...same]).toEqual(form.fixed ?? []);

  // A tray covers the tabs.
  if (!(await seen(page, 'dialog.tray').count())) {
    await page.getByRole('tab', { selected: true }).last().click();
    const unsaved = page.getByRole('alertdialog', { name: 'Unsaved Changes' });
    await unsaved.getByRole('button', { name: 'No' }).click();
  }

  // What is looked up for the last address that was typed comes before the server fails.
  await page.waitForTimeout(500);
  asked.length = 0;
  await page.route(/\/json\//, (each) => each.fulfill({ status: 500 }));
  await tapSave();
  const ok = button(page, 'OK');
  await ok.waitFor();
  // What is looked up for an address fails, too. A message that is just going away can't be tapped any more.
  const close = () => ok.click({ timeout: 1000 }).catch(() => null);
  while (await ok.count()) await close();
  await page.unroute(/\/json\//);
  if (isReviewed) await button(page, 'Back').click();
  await expect.poll(() => all()).toEqual(filled);
  const failed = asked.splice(0);
  await tapSave(2);
  await isSaved();
  // What others have changed since is read before, and after a failure some is read again.
  const saving = [...failed, ...asked].findLast((each) => /update|create|save/i.test(each)) ?? failed.at(-1);
  expect(asked.filter((each) => each === saving)).toHaveLength(1);
  await start();
  // The names of codes may come after the page.
  await expect.poll(() => all()).toEqual(kept(filled));

  const emptied = await all((input) => empty(page, input, form));
  await tapSave();
  await isSaved();
  await start();
  await expect.poll(() => all()).toEqual(kept(emptied));
});
