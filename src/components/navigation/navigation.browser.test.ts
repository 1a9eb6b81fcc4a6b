/*
 * Drives the containers for pages in a real browser: stacks with a title bar, steps in a row, a
 * list beside its pages, and wizards. Small pages with titles are put into a mounted container,
 * then moved by calls, clicks or events, and the tests compare which pages are seen, which have
 * ended and what the title bar offers. The window's width decides whether a list and its pages
 * stand side by side, so those tests set it first. Pending reactive work has to be settled before
 * the title bar or the visible pages are read, and what follows a slide is awaited or polled for.
 */
import { afterEach, describe, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Component, Container, create, define, element } from '../../foundation/component';
import { record, text } from '../../data/record';
import { notice, showNoticesWith, type Message } from '../../data/request/notice';
import { recordedNotices } from '../../data/request/testing';
import { settle } from '../../foundation/reactive';
import { screen } from '../../foundation/screen';
import { mount } from '../../foundation/testing/mount';
import {
  leavePage,
  MasterNavContainer,
  NavContainer,
  NavigationContainer,
  Wizard,
  placeIn,
  type Navigator,
} from '.';
import { isChanged } from './unsaved';
import { inputsOf, NumberField, Text } from '../fields';

class Page extends define(Component, { type: 'test_page' }) {}
const still = { animate: false };

/**
 * Reads the bar as a person would, in document order: title, subtitle, then buttons by their
 * label. Null stands for a hidden bar, which differs from an empty one. Settling first matters,
 * since the bar is drawn from reactive state.
 */
function bar(of: Navigator) {
  settle();
  const el = of.el.querySelector<HTMLElement>('.titlebar')!;
  const shown = [...el.querySelectorAll<HTMLElement>('.title, .subtitle, button')].map(
    (each) => each.ariaLabel || each.textContent,
  );
  return el.hidden ? null : shown;
}

describe('the title bar', () => {
  test('shows what the visible page asks for, and follows it', () => {
    const stack = mount(NavContainer);
    const first = stack.add(Page, { title: 'Orders' });
    expect(bar(stack)).toEqual(['Orders']);
    first.setShowAction(true);
    first.setSubTitle('GA03');
    expect(bar(stack)).toEqual(['Orders', 'GA03', 'Actions']);
    // With neither title nor subtitle the bar goes away, though the page still asks for the action
    // button.
    first.setTitle('');
    first.setSubTitle('');
    expect(bar(stack)).toBeNull();
  });

  test('leaves the page room in a small window, however long a name is', async () => {
    await page.viewport(400, 360);
    onTestFinished(() => page.viewport(400, 800));
    const stack = mount(NavContainer, { height: 300 });
    // About 490 characters would wrap over many lines at this width; the page must still keep more
    // than half of the 300 pixels.
    const customer = stack.add(Page, { title: 'Interstate Manufacturing and Warehousing '.repeat(12) });
    settle();
    expect(customer.el.getBoundingClientRect().height).toBeGreaterThan(150);
  });

  test('of the outer stack acts for the stack inside it', async () => {
    const stack = mount(NavContainer);
    const inner = stack.add(NavContainer, { titlebar: false });
    inner.add(Page, { title: 'List' });
    const detail = inner.add(Page, { title: 'Detail', showAction: true });
    await inner.activate(detail);
    // The inner stack has no bar, so the outer one shows the inner page's title, and its Back
    // button steps in the inner stack, not in its own.
    expect(bar(stack)).toEqual(['Back', 'Detail']);
    await userEvent.click(page.getByRole('button', { name: 'Back' }));
    await expect.poll(() => bar(stack)).toEqual(['List']);
    await expect.poll(() => detail.isEnded).toBe(true);
  });

  test('fires the action once, on the innermost visible page', async () => {
    const steps = mount(NavigationContainer);
    const stack = steps.add(NavContainer, { titlebar: false, showAction: true });
    const step = stack.add(Page, { title: 'Count' });
    const taps: unknown[] = [];
    step.on('btn_action_tap', (tapped) => taps.push(tapped));
    await userEvent.click(page.getByRole('button', { name: 'Actions' }));
    // One entry means that the event wasn't repeated for the containers in between, and that the
    // listener is handed the page itself.
    expect(taps).toEqual([step]);
  });
});

describe('steps', () => {
  const build = () => {
    const steps = mount(NavigationContainer);
    const pages = ['One', 'Two', 'Three'].map((title) => steps.add(Page, { title }));
    return { steps, pages };
  };

  test('are moved through in order, and tell when the end is passed', async () => {
    const { steps, pages } = build();
    const heard: string[] = [];
    for (const event of ['navigate_from_end', 'navigate_from_start'] as const)
      steps.on(event, () => heard.push(event));
    // From the first of three pages two steps succeed. The third finds no page, returns false and
    // tells it with navigate_from_end; the steps that succeed add nothing to what is heard.
    expect([await steps.next(still), await steps.next(still), await steps.next(still)]).toEqual([
      true,
      true,
      false,
    ]);
    expect(steps.activeItem).toBe(pages[2]);
    await steps.resetToFirst(still);
    expect(await steps.previous(still)).toBe(false);
    expect(heard).toEqual(['navigate_from_end', 'navigate_from_start']);
  });

  test('move once for a double tap', async () => {
    const { steps } = build();
    // The second call comes while the first still slides. It is refused, not queued, so the index
    // ends at 1 and not at 2.
    expect(await Promise.all([steps.next(), steps.next()])).toEqual([true, false]);
    expect(steps.activeIndex).toBe(1);
  });

  // Each of the three has a say: the container, the page that is left and the page that comes. A
  // listener that returns false is enough to stop the step.
  test.each(['before_navigate', 'before_navigate_from', 'before_navigate_to'] as const)(
    'stay when %s is refused, and so does the hash',
    async (event) => {
      const { steps, pages } = build();
      // A route gives the hash something to change to; without it an unchanged hash would say
      // nothing.
      pages[1]!.setRoute('two');
      const refuse = () => false;
      if (event === 'before_navigate') steps.on(event, refuse);
      else pages[event === 'before_navigate_from' ? 0 : 1]!.on(event, refuse);
      const before = location.hash;
      expect(await steps.next(still)).toBe(false);
      expect([steps.activeIndex, location.hash]).toEqual([0, before]);
    },
  );

  test('inside others move first, unless they keep to themselves', async () => {
    const steps = mount(NavigationContainer);
    const inner = steps.add(NavigationContainer);
    steps.add(Page, { title: 'Last' });
    inner.add(Page, { title: 'A' });
    inner.add(Page, { title: 'B' });
    await inner.next(still);
    await steps.previous(still);
    // The call on the outer container took the inner one from index 1 to 0; the outer one stayed
    // where it was.
    expect([inner.activeIndex, steps.activeIndex]).toEqual([0, 0]);
    await inner.next(still);
    inner.setAllowParentNav(false);
    await steps.next(still);
    // Now the same kind of call moves the outer container from 0 to 1, and the inner one keeps its
    // index 1.
    expect([inner.activeIndex, steps.activeIndex]).toEqual([1, 1]);
  });
});

describe('a list and the pages beside it', () => {
  class Orders extends define(MasterNavContainer, {
    type: 'test_orders',
    eConfig: { master: element(Page, { title: 'Orders' }) },
  }) {}
  // Naming Orders in `beside` is what makes a page stand next to that list. A page without it
  // covers both.
  const order = (title: string) => create(Page, { title, beside: element(Orders) });
  class Order extends record('test_order', { NAME: text() }) {}
  const field = inputsOf(Order);
  class OrderForm extends define(field.Form, {
    type: 'test_order_form',
    eConfig: { txtName: field(Text, 'NAME', { label: 'Name' }) },
  }) {}

  // The switch between narrow and wide reaches `screen` some time after the window has changed, so
  // going on at once could test the old layout. The tests use 500 and 1000, well off the limit.
  const resize = async (width: number) => {
    await page.viewport(width, 700);
    await expect.poll(() => screen.isWide).toBe(width > 800);
  };
  afterEach(() => page.viewport(400, 800));

  /** Opens a page after a tap on what stands there. */
  async function open(view: Container, tapped: Component, opened: Component) {
    // The click has to come first: the container notes on it whether the list was tapped, and
    // addItem then decides by that whether the page replaces the others or goes on top. The place
    // may be a new list around the page, which is why both come from placeIn.
    tapped.el.click();
    const [place, shown] = placeIn(view, opened);
    await place.addItem(shown);
  }
  const shown = (stack: Orders) => {
    settle();
    // Where pages cover the list it can be one of the pages itself; the set counts it once.
    return [...new Set([stack.getMaster()!, ...stack.pages])]
      .filter((each) => each.isShown)
      .map((each) => each.getTitle());
  };

  test('a tap in the list replaces them, one beside it leads deeper, and other pages cover both', async () => {
    await resize(1000);
    const tab = mount(NavContainer, { height: 600 });
    const orders = tab.add(Orders);
    const list = orders.getMaster()!;
    expect(orders.isFree).toBe(true);
    const first = order('Order 1');
    await open(tab, list, first);
    await open(tab, first, order('Line 1'));
    expect([shown(orders), bar(tab)]).toEqual([
      ['Orders', 'Line 1'],
      ['Back', 'Line 1'],
    ]);
    // Order 1 is the last page beside the list, so no Back button is left: the list is in view
    // anyway.
    await tab.goBack(still);
    expect([shown(orders), bar(tab)]).toEqual([['Orders', 'Order 1'], ['Order 1']]);

    // The list may ask something first.
    const question = mount(Page);
    // A click inside an alertdialog leaves the noted side as it was. The tap in the list before it
    // still counts, and Order 2 replaces Order 1 instead of lying on top of it.
    question.el.role = 'alertdialog';
    list.el.click();
    const second = order('Order 2');
    await open(tab, question, second);
    expect([shown(orders), first.isEnded, orders.canGoBack]).toEqual([['Orders', 'Order 2'], true, false]);
    // The page that stands there may refuse to be replaced. The new one is then ended at once, as
    // nobody else would hold it.
    second.on('before_go_back_from', () => false);
    const refused = order('Order 3');
    await open(tab, list, refused);
    expect([shown(orders), refused.isEnded]).toEqual([['Orders', 'Order 2'], true]);

    await open(tab, second, create(Page, { title: 'Customer' }));
    expect([shown(orders), bar(tab)]).toEqual([[], ['Back', 'Customer']]);
  });

  test('are asked for before a tap in the list drops what was typed there, but not on the way back', async () => {
    await resize(1000);
    const questions: string[] = [];
    let answer = false;
    // Reads `answer` when it is asked, so the test can change its mind halfway: first the person
    // stays, later the changes are dropped.
    const confirm = async ({ title }: Message) => (questions.push(title), answer);
    showNoticesWith({ ...notice, confirm });
    const orders = mount(Orders, { height: 600 });
    const list = orders.getMaster()!;
    const edited = (NAME: string) => {
      const made = create(Container, { title: NAME, beside: element(Orders) });
      made.add(OrderForm, { original: new Order({ NAME }) });
      return made;
    };
    await open(orders, list, edited('Order 1'));
    const second = edited('Order 2');
    await open(orders, list, second);
    await userEvent.type(page.getByRole('textbox', { name: 'Name' }), '!');
    // What covers the form doesn't take it away.
    await open(orders, second, order('Line 1'));
    await open(orders, list, order('Order 3'));
    expect([shown(orders), questions]).toEqual([['Orders', 'Line 1'], ['Unsaved Changes']]);
    await orders.goBack(still);
    expect(page.getByRole('textbox', { name: 'Name' }).element()).toHaveProperty('value', 'Order 2!');

    answer = true;
    await open(orders, list, edited('Order 4'));
    // Typing a character and deleting it leaves the name equal to the original, so Order 5
    // replaces this page without a question.
    await userEvent.type(page.getByRole('textbox', { name: 'Name' }), '!{Backspace}');
    await open(orders, list, edited('Order 5'));
    await userEvent.type(page.getByRole('textbox', { name: 'Name' }), '!');
    await orders.showPage(list);
    // Two questions in all: for Order 3, which was refused, and for Order 4, which was allowed.
    // The way back to the list dropped the change in Order 5 unasked.
    expect([shown(orders), questions.length]).toEqual([['Orders'], 2]);
  });

  test('hold nothing any more while they slide out', async () => {
    const stack = mount(NavContainer, { height: 600 });
    stack.add(Page, { title: 'Orders' });
    const edited = stack.add(Container, { title: 'Order 1' });
    edited.add(OrderForm, { original: new Order({ NAME: 'Order 1' }) });
    await stack.activate(edited);
    await userEvent.type(page.getByRole('textbox', { name: 'Name' }), '!');
    expect(isChanged(stack)).toBe(true);
    const leaving = stack.goBack();
    // Looked at before the slide is awaited: the page hasn't ended yet, but its changes no longer
    // count for the stack.
    expect([edited.isEnded, isChanged(stack)]).toEqual([false, false]);
    await leaving;
  });

  test('go when the list shows another location, unless they hold changes', async () => {
    await resize(1000);
    class Local extends define(Orders, { type: 'test_local_orders', settings: { tqLoc: 'TX13' } }) {
      override get place() {
        return this.getTqLoc();
      }
    }
    const orders = mount(Local, { height: 600 });
    const list = orders.getMaster()!;
    await open(orders, list, order('Order 1'));
    // The unchanged page belongs to the old location and ends with it, which leaves the place
    // beside the list free.
    orders.setTqLoc('TX14');
    expect([shown(orders), orders.isFree]).toEqual([['Orders'], true]);
    const edited = create(Container, { title: 'Order 2', beside: element(Orders) });
    edited.add(OrderForm, { original: new Order({ NAME: 'Order 2' }) });
    await open(orders, list, edited);
    await userEvent.type(page.getByRole('textbox', { name: 'Name' }), '!');
    // The location changes again, but one changed page is enough to keep what stands there.
    orders.setTqLoc('TX13');
    expect(shown(orders)).toEqual(['Orders', 'Order 2']);
  });

  test('fold into pages of their own, with the way back to the list, and unfold again', async () => {
    await resize(500);
    const tab = mount(NavContainer, { height: 600 });
    const orders = tab.add(Orders);
    // Nothing is chosen here either, but the place counts as free only where there is room beside
    // the list.
    expect([shown(orders), orders.isFree]).toEqual([['Orders'], false]);
    await open(tab, orders.getMaster()!, order('Order 1'));
    expect([shown(orders), bar(tab)]).toEqual([['Order 1'], ['Back', 'Order 1']]);
    await resize(1000);
    expect([shown(orders), bar(tab)]).toEqual([['Orders', 'Order 1'], ['Order 1']]);
    await resize(500);
    await tab.goBack(still);
    expect([shown(orders), bar(tab)]).toEqual([['Orders'], ['Orders']]);

    await open(tab, orders.getMaster()!, order('Order 2'));
    // The window widens while the order still slides out. The list is the active page already, so
    // the order is ended instead of being unfolded beside it.
    const leaving = tab.goBack();
    await resize(1000);
    await leaving;
    expect([shown(orders), orders.isFree]).toEqual([['Orders'], true]);
  });

  test('a page that is opened by its address brings the list along where there is room', async () => {
    const tab = mount(NavContainer);
    for (const [width, kind] of [
      [500, Page],
      [1000, Orders],
    ] as const) {
      await resize(width);
      // The tab itself is tapped and holds no list yet. At 500 the order is added alone; at 1000
      // it comes wrapped in a new Orders.
      await open(tab, tab, order('Order 1'));
      expect(tab.activeItem).toBeInstanceOf(kind);
      await tab.resetToFirst(still);
    }
  });

  test('come back with the list after a reload, but not once another page covers it, still sliding in', async () => {
    await resize(1000);
    const tab = mount(NavContainer, { height: 600 });
    const orders = tab.add(Orders, { route: 'orders' });
    await open(tab, orders.getMaster()!, order('Order 1'));
    // The container writes its trail on pagehide, so sending that event is enough to act out a
    // reload. The key is removed first, so that null means nothing was written this time.
    const trailAfterReload = () => {
      sessionStorage.removeItem('trailBeside');
      dispatchEvent(new Event('pagehide'));
      return sessionStorage.getItem('trailBeside');
    };
    expect(trailAfterReload()).toContain('orders');
    // Not awaited on purpose: the list is still seen while the customer slides in, yet it must not
    // be kept any more.
    const coming = tab.addItem(create(Page, { title: 'Customer' }), { animation: 'left' });
    expect([orders.isShown, trailAfterReload()]).toEqual([true, null]);
    await coming;
  });

  test('a page that is done leaves its place free, or takes away the list that it has brought', async () => {
    await resize(1000);
    const tab = mount(NavContainer, { height: 600 });
    const home = tab.add(Page, { title: 'Home' });
    const first = order('Order 1');
    await open(tab, tab, first);
    // The tab has made this container around Order 1, so it has to be looked up there.
    const orders = tab.activeItem as Orders;
    const second = order('Order 2');
    await open(tab, orders.getMaster()!, second);
    // Order 2 was opened while the list stood there already, so only the page goes and the list
    // stays.
    expect(await leavePage(second, false)).toBe(true);
    expect([shown(orders), orders.isFree]).toEqual([['Orders'], true]);
    await tab.goBack(still);

    const brought = order('Order 3');
    await open(tab, tab, brought);
    // Order 3 came by itself and brought its list, so both go and the page before them is seen
    // again.
    expect(await leavePage(brought, false)).toBe(true);
    expect([tab.activeItem, brought.isEnded]).toEqual([home, true]);
  });

  test('a page that is opened by a button which goes with it has the keyboard, and then the list', async () => {
    await resize(1000);
    const tab = mount(NavContainer, { height: 600 });
    const orders = tab.add(Orders);
    const master = orders.getMaster()!;
    const edit = document.createElement('button');
    master.el.append(edit);
    edit.focus();
    const opened = order('Order 1');
    const opening = open(tab, master, opened);
    // The button goes while the page is being added, and the keyboard falls back to the body. The
    // container had noted before what held it, and so can tell that it was lost and give it to the
    // page.
    edit.remove();
    await opening;
    expect(document.activeElement).toBe(opened.el);
    await leavePage(opened, false);
    expect(document.activeElement).toBe(master.el);
  });

  test('a list of several pages leads back in itself, after the pages beside it', async () => {
    await resize(1000);
    const tab = mount(NavContainer, { height: 600 });
    const orders = tab.add(Orders, { master: element(NavContainer) });
    const lists = orders.getMaster() as NavContainer;
    const regions = lists.add(Page, { title: 'Regions' });
    await lists.activate(lists.add(Page, { title: 'Branches' }));
    const first = orders.add(Page, { title: 'Order 1' });
    await orders.activate(orders.add(Page, { title: 'Line 1' }));
    await tab.goBack(still);
    expect([orders.activeItem, bar(tab)]).toEqual([first, ['Back', 'Order 1']]);
    await tab.goBack(still);
    expect([lists.activeItem, orders.activeItem, bar(tab)]).toEqual([regions, first, ['Order 1']]);
  });

  test('the action belongs to whoever is told to have it', async () => {
    await resize(1000);
    const stack = mount(Orders, { masterControlsActions: true });
    const master = stack.getMaster()!;
    master.setShowAction(true);
    expect(bar(stack)).toEqual(['Orders', 'Actions']);
    const detail = stack.add(Page, { title: 'Order 12' });
    // The order offers no action itself; the button is there because the list keeps it.
    expect(bar(stack)).toEqual(['Order 12', 'Actions']);
    const tapped: unknown[] = [];
    for (const each of [master, detail]) each.on('btn_action_tap', (who) => tapped.push(who));
    stack.handleActionTap();
    // On a narrow screen the page covers the list, and the setting no longer gives the list the
    // action: the second tap goes to the order.
    await resize(500);
    stack.handleActionTap();
    expect(tapped).toEqual([master, detail]);
  });
});

describe('wizards', () => {
  test('show where the person stands', async () => {
    const wizard = mount(Wizard);
    for (const title of ['Address', 'Shipping', 'Review']) wizard.add(Page, { title });
    // Steps count from 0, so this is Shipping. It shows its title, the others their numbers.
    await wizard.goToStep(1);
    settle();
    const steps = [...wizard.el.querySelectorAll('.step')].map((step) => step.textContent);
    expect(steps).toEqual(['1', 'Shipping', '3']);
  });

  test('whose steps say when they are done', async () => {
    const wizard = mount(Wizard);
    const [first, last] = ['Start', 'End'].map((title) => wizard.add(Page, { title }));
    const heard: string[] = [];
    last!.on('wizard_step_begin', () => heard.push('begin'));
    wizard.on('end_of_wizard', () => heard.push('end'));
    // Completing a step leads to the next one, which hears that it begins; completing the last
    // ends the wizard instead.
    first!.fire('wizard_step_complete');
    await expect.poll(() => heard).toEqual(['begin']);
    last!.fire('wizard_step_complete');
    await expect.poll(() => heard).toEqual(['begin', 'end']);
  });

  test('wait until a step may be left, and return from one that was changed once more', async () => {
    // Holds the open questions, so that a test decides when and how each is answered.
    const answers: ((isLeft: boolean) => void)[] = [];
    class Asking extends define(Wizard, { type: 'test_asking' }) {
      protected override mayLeave() {
        return new Promise<boolean>((answer) => answers.push(answer));
      }
    }
    const wizard = mount(Asking);
    const [first, second, last] = ['Address', 'Payment', 'Review'].map((title) =>
      wizard.add(Page, { title }),
    );
    // Completes the step twice, as a double tap would: while the first question is open no second
    // one may be asked. Then it gives the answer.
    const complete = (step: Component | undefined, isLeft = true) => {
      step!.fire('wizard_step_complete');
      step!.fire('wizard_step_complete');
      expect(answers.length).toBe(1);
      answers.pop()!(isLeft);
    };
    const isAt = (step: Component | undefined) => expect.poll(() => wizard.activeItem === step).toBe(true);
    complete(first, false);
    await expect.poll(() => answers).toEqual([]);
    expect(wizard.activeItem).toBe(first);
    complete(first);
    await isAt(second);
    complete(second);
    await isAt(last);

    // Editing goes from the review straight to the first step, and completing that leads straight
    // back, past Payment.
    await wizard.editStep(first!);
    complete(first);
    await isAt(last);
    // Whoever goes back further comes past the changed step again.
    await wizard.editStep(second!);
    await wizard.prevStep();
    complete(first);
    await isAt(second);
    complete(second);
    await isAt(last);

    // The review shows what was changed also to whoever goes back to it: it has to be saved.
    wizard.setReturnsFromEdit(true);
    await wizard.editStep(first!);
    for (const isLeft of [false, true]) {
      // Now Back out of an edited step asks as well. A no leaves the person at the first step, so
      // the second round starts from there, and a yes leads to the review.
      const returned = wizard.prevStep();
      answers.pop()!(isLeft);
      await returned;
      expect(wizard.activeItem).toBe(isLeft ? last : first);
    }
  });

  test('lead back from such a step to where the person was, if they are asked to', async () => {
    const wizard = mount(Wizard, { returnsFromEdit: true });
    const [first, second, last] = ['Type', 'People', 'Review'].map((title) => wizard.add(Page, { title }));
    await wizard.goToStep(last!);
    for (const step of [first, second]) {
      await wizard.editStep(step!);
      // True also for the first step, which has none before it: the way back leads to the review.
      expect(wizard.canGoBack).toBe(true);
      await wizard.goBack();
      expect(wizard.activeItem).toBe(last);
    }
    // No step is being edited any more, so Back takes the usual way, one step from Review to
    // People.
    await wizard.goBack();
    expect(wizard.activeItem).toBe(second);
  });

  test('say at the end what was not taken in a step that was changed and left with "Back"', async () => {
    const notices = recordedNotices();
    const wizard = mount(Wizard, { returnsFromEdit: true });
    const item = wizard.add(Container);
    const quantity = item.add(NumberField);
    const review = wizard.add(Page);
    await wizard.goToStep(review);
    await wizard.editStep(item);
    quantity.refuse('Enter all digits');
    // Back isn't held up by the refused entry; it is remembered until the end.
    await wizard.goBack();
    expect(wizard.activeItem).toBe(review);
    // The check at the end finds the refused entry, answers false, returns to its step and shows
    // the message. The brackets reach a method that isn't public.
    expect(await wizard['holdsStill']()).toBe(false);
    expect(wizard.activeItem).toBe(item);
    expect(notices.shown).toEqual(['Error: Enter all digits']);
  });
});

test('a title bar that comes late around a page serves it in place of its own', async () => {
  const around = mount(NavContainer);
  const wizard = create(Wizard, { title: 'New Order' });
  wizard.add(Component);
  // Lets the wizard draw its own bar while nothing is around it; the stack that comes later has to
  // take over from that one.
  settle();
  await around.addItem(wizard);
  settle();
  // Counts the bars that can be seen, as the wizard's own may stay in the document hidden.
  expect([...around.el.querySelectorAll('.titlebar')].filter((each) => each.checkVisibility())).toHaveLength(
    1,
  );
});
