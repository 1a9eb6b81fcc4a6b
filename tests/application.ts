import { randomUUID } from 'node:crypto';
import { chromium, type Browser, type BrowserContext, type Locator, type Page } from 'playwright-core';
import { afterAll, inject, onTestFinished } from 'vitest';
import { checkAccessibility } from './accessibility';
import { chromiumPath } from '../scripts/chromium.mjs';

export const sizes = { phone: { width: 400, height: 800 }, tablet: { width: 1024, height: 768 } };

/** The company counts its days in Chicago. Phones are there too, tablets where it is tomorrow for most of the day. */
const zones = { phone: 'America/Chicago', tablet: 'Asia/Tokyo' };

let browser: Promise<Browser> | null = null;

const launch = () =>
  (browser ??= chromium.launch({
    executablePath: chromiumPath(),
    args: ['--no-sandbox', '--disable-dev-shm-usage'],
  }));

afterAll(async () => {
  await (await browser)?.close();
  browser = null;
});

/**
 * The company's servers may answer with more members than anybody knows, nothing in place of empty texts, numbers as
 * text, and blanks behind codes. Phones meet such replies, tablets plain ones; the variable WIDE decides for both: "all" or "none".
 */
const isWide = (size: keyof typeof sizes, { WIDE } = process.env) =>
  WIDE ? WIDE === 'all' : size === 'phone';

/** Until midnight there, in milliseconds. */
function leftOfDay(timeZone: string) {
  const there = new Date(new Date().toLocaleString('en-US', { timeZone }));
  return new Date(there).setHours(24, 0, 0, 0) - +there;
}

/** Figures are of another day after the company's midnight, and prices after the page's: no test may have begun just before. */
async function letMidnightPass() {
  const left = Math.min(...Object.values(zones).map(leftOfDay));
  if (left < 120_000) await new Promise((resolve) => setTimeout(resolve, left));
}

/** A test that fails once in many runs has to say then why: nobody can look at it again. */
async function tellWhatWasSeen(context: BrowserContext) {
  for (const page of context.pages()) {
    const seen = await page.locator('body').ariaSnapshot({ timeout: 5000 }).catch(String);
    const way = await page
      .evaluate(() => (window as { way?: string[] }).way?.slice(-20).join('\n'))
      .catch(String);
    console.log(`Seen at the end, on ${page.url()}:\n${seen}\nThe way there:\n${way}`);
  }
}

/** What was tapped, and where it led. */
function noteWay() {
  const way: string[] = [];
  const note = (text: string) => way.push(`${Math.round(performance.now())} ${text}`);
  const nameOf = ({ innerText, outerHTML }: HTMLElement) => (innerText || outerHTML).slice(0, 100);
  addEventListener('click', ({ target }) => note(nameOf(target as HTMLElement)), true);
  addEventListener('hashchange', () => note(location.hash));
  Object.assign(window, { way });
}

/**
 * Opens the application as somebody who has never used it; the test fails on any error of the page, and on what people
 * can't use by keyboard or screen reader, or hardly read.
 */
export async function open(size: keyof typeof sizes, hash = '', address = inject('address')): Promise<Page> {
  await letMidnightPass();
  const context = await (
    await launch()
  ).newContext({ viewport: sizes[size], timezoneId: zones[size], hasTouch: true });
  // A busy machine takes its time.
  context.setDefaultTimeout(90_000);
  // Each test has the practice service's company for itself.
  await context.addCookies([{ name: 'practice', value: randomUUID(), url: address }]);
  if (isWide(size)) await context.request.post(`${address}torvek3/practice/wide`);
  const finishChecks = await checkAccessibility(context);
  await context.addInitScript(noteWay);
  const page = await context.newPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await tellWhatWasSeen(context);
    const findings = await finishChecks();
    await context.close();
    if (errors.length) throw new Error(`The page failed: ${errors.join('\n')}`);
    if (findings.length) throw new Error(`Not everybody can use the page: ${findings.join('\n')}`);
  });
  await page.goto(`${address}${hash && `#${hash}`}`);
  // Until then the first page stands there twice.
  await page.locator('#loading').waitFor({ state: 'detached' });
  return page;
}

/** Nobody places an order before they have looked at it: a tap that follows another one at once doesn't. */
export const lookAtIt = (page: Page) => page.waitForTimeout(750);

/** What asks people before they leave unsaved changes comes after the first page, on a busy machine seconds later. */
export const untilGuarded = (page: Page) =>
  page.waitForFunction(() => !dispatchEvent(new Event('beforeunload', { cancelable: true })));

/** Both halves reach the page together: on a busy machine, those of `dblclick` can come a second apart. */
export async function tapTwice(target: Locator) {
  await target.hover();
  const { mouse } = target.page();
  const second = { clickCount: 2 };
  await Promise.all([mouse.down(), mouse.up(), mouse.down(second), mouse.up(second)]);
}

/** Holds back what the page asks for; answers how to deliver it, which ends when the page has had time to use it. */
export async function holdBack(page: Page, asked: RegExp) {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(asked, (each) => released.then(() => each.continue()));
  return async () => {
    const delivered = page.waitForResponse(asked);
    release();
    await delivered;
    await page.waitForTimeout(300);
  };
}

/** The device has slept for so long. */
export const sleep = (page: Page, minutes: number) =>
  page.evaluate((time) => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + time * 60_000;
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  }, minutes);

/** Asks the server what no screen asks for, and reads the answer as the application does: blanks behind codes aren't theirs. */
export async function ask(page: Page, operation: string, fields: Record<string, string>): Promise<any> {
  const text = await page.evaluate(
    async ([name, given]) => {
      const body = new URLSearchParams(given);
      return (await fetch(`/torvek3/tqm/json/${name}`, { method: 'POST', body })).text();
    },
    [operation, fields] as const,
  );
  return JSON.parse(text.replaceAll(/ +"/g, '"'));
}

/** Goes on as one of the sample users, as after a reload: names and password stand in service/company/users.ts. */
export async function continueAs(page: Page, username: string, hash = '') {
  const address = new URL('/', page.url()).href;
  // Away from the application, which else would go on with whoever was there before.
  await page.goto(`${address}version.json`);
  const login = { username, password: 'Torvek26' };
  const { sessionId, user, userInfo } = await ask(page, 'authentication.login', login);
  const type = user ? 'ULDA' : 'TQCOM';
  await page.evaluate(
    (person) => {
      // A reload may come before the page has noted that they were here.
      localStorage.setItem('sessionUse', `other ${Date.now()}`);
      sessionStorage.setItem('userData', person);
    },
    JSON.stringify({ sessionId, type, ...(user ?? userInfo) }),
  );
  await page.goto(`${address}${hash && `#${hash}`}`);
}

/** Has the staff who are signed in order or quote something for a customer of TX13; answers its number. */
export async function place(page: Page, as: 'Order' | 'Quote', customerNo: string): Promise<string> {
  const customerInfo = JSON.stringify({ tqLoc: 'TX13', customerNo });
  const itemList = JSON.stringify([{ itemNo: '00106735', quantity: 400 }]);
  const cart = 'TorvekMobileShoppingCart';
  const { orderCtlNo } = await ask(page, `${cart}.AddItems`, { customerInfo, orderInfo: '{}', itemList });
  await ask(page, `${cart}.SaveAs${as}`, { orderCtlNo, tqLoc: 'TX13' });
  return orderCtlNo;
}

/** Signs somebody in by the button above the page, also over what is open there. */
export async function signIn(page: Page, name: string) {
  // A sign-in page that was just left may still be on its way out.
  await page.getByRole('textbox', { name: 'Username' }).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).last().click();
  await fillSignIn(page, name);
}

/** Signs somebody in on the page for it, which is open. */
export async function fillSignIn(page: Page, name: string) {
  await page.getByRole('textbox', { name: 'Username' }).last().fill(name);
  await page
    .getByRole('textbox', { name: /^Password/ })
    .last()
    .fill('Torvek26');
  await page.getByRole('button', { name: 'Sign In', exact: true }).last().click();
  await page.getByRole('button', { name: 'SIGN OUT', exact: true }).waitFor();
}
