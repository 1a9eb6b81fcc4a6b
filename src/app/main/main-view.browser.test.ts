/*
 * Checks what becomes of pages, trays, tabs and questions when something changes beneath them: the
 * tab, the connection, the person or the account. Most tests mount the main view; the two about
 * waiting for answers call `prepareOthersSoon` without it. The user is shared between tests, so
 * those that set one hand `temporary` a function that puts a guest back.
 */
import { expect, test, vi } from 'vitest';
import { temporary } from '../../device/temporary';
import { session, user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';
import { Ulda } from '../../data/session/ulda';
import { Guest } from '../../data/session/user-records';
import { formsInTrays } from '../../components/fields/forms-in-trays';
import { Container, create, Panel, register } from '../../foundation/component';
import { alert, confirm } from '../../foundation/controls';
import { mount } from '../../foundation/testing/mount';
import { settle } from '../../foundation/reactive';
import { request } from '../../data/request/request';
import { fakeServer, recordedNotices } from '../../data/request/testing';
import { firstScreen, prepareOthersSoon } from './first-screen';
import { TqMain } from './main-view';

test('a page that comes late opens where it was asked for, not over another tab', async () => {
  const main = mount(TqMain);
  await main.showTab('home_tab_panel');
  let come!: (page: Container) => void;
  // The call notes the active tab before it waits for the page, so it has to come before the
  // change to the other tab. `come` is set at once, as a promise runs its function while it is
  // made.
  const opening = main.addItemToTab(new Promise<Container>((resolve) => (come = resolve)), false);
  const late = create(Container, { title: 'Late' });
  await main.showTab('more_tab_panel');
  come(late);
  await opening;
  expect(late.isEnded).toBe(true);
});

test('whoever goes offline loses a tray with changes only after a word, and keeps one of the tab that stays', async () => {
  const answer = { confirm: false };
  const notices = recordedNotices(answer);
  const main = mount(TqMain);
  const tray = create(Panel, { edge: 'right' });
  temporary(formsInTrays.note(Object.assign(tray.add(Container), { isChanged: true })));
  // Gives three things: whether going offline is allowed, whether the tray is still out, and how
  // many notices have been shown so far.
  const goOffline = async () => [await main.mayGoOffline(), tray.getOpen(), notices.shown.length];
  // This tab has no condition on the connection, so it stays, and its tray with it: no question is
  // asked.
  await main.showTab('more_tab_panel');
  tray.show();
  expect(await goOffline()).toEqual([true, true, 0]);
  tray.hide();
  await main.showTab('home_tab_panel');
  tray.show();
  // Home would end, so the question comes. The answer no keeps the tray; yes, below, closes it and
  // brings the count to 2.
  expect(await goOffline()).toEqual([false, true, 1]);
  answer.confirm = true;
  expect(await goOffline()).toEqual([true, false, 2]);
  // In the sister company, an order stays, too.
  user.setUserData(new Ulda({ userId: 'SALES' }));
  temporary(() => user.setUserData(new Guest()));
  session.env = 'BRELDA';
  temporary(() => void (session.env = null));
  settle();
  // For this `env` the cart's tab depends on being signed in, not on the connection. It stays, and
  // the count remains 2.
  await main.showTab('om_panel_cart_tab');
  tray.show();
  expect(await goOffline()).toEqual([true, true, 2]);
  tray.end();
});

test('the search of a guest gets nothing that only staff search for while they sign in', async () => {
  let isAsked = false;
  // Stands in for the page that staff search with: it notes that it was asked for and never comes.
  register('vendors_page_supplier_search', () => {
    isAsked = true;
    return new Promise(() => {});
  });
  user.setUserData(new Guest());
  temporary(() => user.setUserData(new Guest()));
  const main = mount(TqMain);
  await main.showTab('search_tab_panel');
  await expect.poll(() => main.visiblePage.isOfType('search_container')).toBe(true);
  await main.showTab('home_tab_panel');
  user.setUserData(new Ulda({ userId: 'SALES' }));
  // Has what depends on the user follow the change now, so that the check below doesn't run too
  // early.
  settle();
  expect(isAsked).toBe(false);
});

test('the other tabs come once the first page has its answers', async () => {
  let answer!: (reply: object) => void;
  fakeServer(() => new Promise((resolve) => (answer = resolve)));
  user.setUserData(new Ulda({ userId: 'SALES' }));
  temporary(() => user.setUserData(new Guest()));
  void prepareOthersSoon();
  void request({ name: 'figures' }, {}, { mask: false });
  // Longer than two rounds of 700 ms, so the wait has looked at the open request at least once and
  // gone on.
  await new Promise((wait) => setTimeout(wait, 1500));
  expect(firstScreen.stands).toBe(false);
  answer({ success: true });
  await expect.poll(() => firstScreen.stands).toBe(true);
});

test('they come also where an answer is long in coming', async () => {
  fakeServer(() => new Promise(() => {}));
  user.setUserData(new Ulda({ userId: 'MANAGER' }));
  temporary(() => user.setUserData(new Guest()));
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  void request({ name: 'figures' }, {}, { mask: false });
  void prepareOthersSoon();
  // The wait gives up at the first round that reaches 5000 ms: seven rounds make 4900, the eighth
  // 5600, which 6000 covers.
  await vi.advanceTimersByTimeAsync(6000);
  vi.useRealTimers();
  await expect.poll(() => firstScreen.stands).toBe(true);
});

test('nobody says yes at another account to what they were asked at the one before, but they read what has happened there', async () => {
  const customer = (customerNum: string) => new TqCom({ userId: 'ANN', branchNum: 'TX13', customerNum });
  user.setUserData(customer('100'));
  temporary(() => user.setUserData(new Guest()));
  mount(TqMain);
  const told = alert({ title: 'Success' });
  const answer = confirm({ title: 'Create Count' });
  // The same person goes on for another customer. The open question is taken back and counts as
  // no, while the alert stays until its button is pressed.
  user.renewUserData(customer('200'));
  expect(await answer).toBe(false);
  document.querySelector<HTMLElement>('.message-box[open] .button')!.click();
  await told;
});
