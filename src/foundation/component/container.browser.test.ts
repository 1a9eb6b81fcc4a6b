/*
 * Checks in a real browser what containers show and where: docked items, cards with their slides
 * and keyboard focus, pages added and removed, and elements placed by a layout. seen() takes the
 * order from measured rectangles and not from the list of items, so it tests what is rendered.
 * Tests about the course of a slide call withMotion() first, hold on to the promise that
 * activate() gives, and may use onTheWay() to bring the movement to a known point.
 */
import { describe, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { settle } from '../reactive';
import { mount } from '../testing/mount';
import { withMotion } from '../testing/with-motion';
import {
  bindings,
  Component,
  Container,
  create,
  define,
  element,
  Panel,
  type Side,
  spare,
  validation,
} from './index';

/**
 * The height of 40 pixels gives even an empty note room, and makes shifts countable: a note docked
 * above moves the rest down by 40.
 */
class Note extends define(Component, { type: 'test_note', settings: { text: '', height: 40 } }) {
  updateText(text: string) {
    this.el.textContent = text;
  }
}

/** What is seen from top to bottom and left to right. */
const seen = (container: Container) =>
  container
    .getItemsOfType(Note)
    .filter((each) => each.isShown)
    .map((each) => ({ text: each.getText(), ...each.el.getBoundingClientRect().toJSON() }))
    .sort((a, b) => a.top - b.top || a.left - b.left)
    .map(({ text }) => text as string);

/**
 * Adds one note for each entry, in order, and returns them in that order. The text also serves as
 * the name; null leaves a note undocked.
 */
const notes = (container: Container, texts: Record<string, Side | null>) =>
  Object.entries(texts).map(([text, docked]) => container.add(Note, { text, docked, name: text }));

const after = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));
const nextFrame = () => new Promise(requestAnimationFrame);

/** Cards that have begun to slide are on their way: a busy machine could be late for that. */
async function onTheWay() {
  // Without this frame there might be no animation yet whose time could be set.
  await nextFrame();
  for (const each of document.getAnimations()) each.currentTime = 60;
}

test('docked items stand around the others, several at a side, and move when their side changes', () => {
  const holder = mount(Container, { width: 300, height: 300 });
  const [body, , top2] = notes(holder, { body: null, top: 'top', top2: 'top', foot: 'bottom', more: null });
  expect(seen(holder)).toEqual(['top', 'top2', 'body', 'more', 'foot']);
  top2!.setDocked('bottom');
  body!.setDocked('top');
  // The order at a side follows the order of adding, not of docking: body was added first and so
  // stands above top, and top2 comes before foot.
  expect(seen(holder)).toEqual(['body', 'top', 'more', 'top2', 'foot']);
  top2!.setDocked(null);
  // Undocked again, top2 returns to its place among the inner items, before more, which was added
  // later.
  expect(holder.innerItems.map((each) => each.getName())).toEqual(['top2', 'more']);
});

describe('cards', () => {
  // The first of the three is shown without being activated, so the tests start from a.
  const cards = () => {
    const holder = mount(Container, { layout: 'card', width: 300, height: 300 });
    const [a, b, c] = notes(holder, { a: null, b: null, c: null });
    return [holder, a!, b!, c!] as const;
  };

  test('a hidden one keeps what was typed, where it was scrolled to, and gets both back', async () => {
    const [holder, a, b] = cards();
    // What is typed and scrolled lives in these DOM nodes alone, so it lasts only if the card's
    // content is kept and not built anew.
    a.el.innerHTML =
      '<input><div style="height: 100px; overflow: auto"><p style="height: 900px">long</p></div>';
    const [input, list] = [a.el.querySelector('input')!, a.el.querySelector('div')!];
    input.value = 'typed';
    list.scrollTop = 333;
    await holder.activate(b);
    expect(seen(holder)).toEqual(['b']);
    await after(50);
    await holder.activate(a, 'right');
    expect([seen(holder), input.value, list.scrollTop]).toEqual([['a'], 'typed', 333]);
  });

  test('the one that leaves stays in place while a bar comes above it', async () => {
    withMotion();
    const [holder, a, b] = cards();
    const place = () => a.el.getBoundingClientRect().toJSON();
    const before = place();
    const sliding = holder.activate(b, 'left');
    // Added while the slide is running, so the room for cards shrinks under a card that is still
    // leaving.
    holder.add(Note, { text: 'bar', docked: 'top' });
    await onTheWay();
    // Neither the bar nor the slide may shift the card that is being left.
    expect(place()).toEqual(before);
    await sliding;
    // The margin is empty again once the slide is over, and the new card stands lower by the bar's
    // 40 pixels.
    expect([a.el.style.marginBlockStart, b.el.getBoundingClientRect().top - before.top]).toEqual(['', 40]);
  });

  test('the keyboard goes along from the bar that led there, but stays with whoever goes on in it meanwhile', async () => {
    withMotion();
    const [holder, a, b] = cards();
    const bar = mount(Container, { cls: 'titlebar' });
    bar.el.innerHTML = '<button>Edit</button><button>Actions</button>';
    const [edit, actions] = bar.el.querySelectorAll('button');
    edit!.focus();
    await holder.activate(b, 'left');
    // b has nothing in it that could take the keyboard, so the card's own element gets it.
    expect(document.activeElement).toBe(b.el);
    edit!.focus();
    const sliding = holder.activate(a, 'right');
    // Moves the focus after the slide has begun; its end must not take the focus away again.
    actions!.focus();
    await sliding;
    expect(document.activeElement).toBe(actions);
  });

  test('the Tab key leads into the card that is still coming, and from what led away in one that comes back', async () => {
    withMotion();
    const [holder, a, b] = cards();
    a.el.innerHTML = '<button>Add</button><button>Quote</button>';
    b.el.innerHTML = '<input><input>';
    const [add, quote] = a.el.querySelectorAll('button');
    const [first, second] = b.el.querySelectorAll('input');
    add!.focus();
    const coming = holder.activate(b, 'left');
    // Typed during the slide. The first Tab passes over Quote in the leaving card and reaches the
    // first field, the second Tab the next one.
    await userEvent.keyboard('{Tab}4711{Tab}12');
    await coming;
    expect([first!.value, second!.value, document.activeElement]).toEqual(['4711', '12', second]);
    const leaving = holder.activate(a, 'right');
    await userEvent.keyboard('{Tab}');
    await leaving;
    // The way back resumes at Add, from which the keyboard had left, so one Tab leads to Quote.
    expect([document.activeElement, seen(holder)]).toEqual([quote, ['a']]);
  });

  test('the keyboard goes on in the card that has come behind a message', async () => {
    withMotion();
    const [holder, a, b] = cards();
    a.el.innerHTML = '<button>Complete</button>';
    a.el.querySelector('button')!.focus();
    const sliding = holder.activate(b, 'left');
    // Opened in the middle of the slide, the panel holds the keyboard; the end of the slide must
    // leave it there.
    const message = mount(Panel, { open: true });
    await sliding;
    expect(message.el.contains(document.activeElement)).toBe(true);
    message.hide();
    // The button focused at first is in the card that has gone, so the keyboard goes to b instead.
    // Polled, since it need not happen within hide().
    await expect.poll(() => document.activeElement).toBe(b.el);
  });

  test('interrupted slides end at the last one asked for', async () => {
    withMotion();
    const [holder, a, b, c] = cards();
    const first = holder.activate(b, 'left');
    await onTheWay();
    // Sorted by name, because the places of two cards on their way say nothing about their order.
    expect(seen(holder).toSorted()).toEqual(['a', 'b']);
    const second = holder.activate(a, 'right');
    await onTheWay();
    // The promises of interrupted slides must settle too, or this would wait for ever.
    await Promise.all([first, second, holder.activate(c, 'left')]);
    expect([seen(holder), holder.activeItem]).toEqual([['c'], c]);
    expect(holder.el.querySelectorAll('.card-upper').length).toBe(0);
    // Also one that hasn't begun to move.
    await Promise.all([holder.activate(b, 'left'), holder.activate(c, 'left')]);
    void holder.activate(a, 'right');
    // a ends while it is still coming in, so c, which it was about to replace, has to be shown
    // again.
    a.end();
    await after(250);
    expect(seen(holder)).toEqual(['c']);
  });

  test('one that is docked, taken out or ended makes room for another', () => {
    const [holder, a, b, c] = cards();
    a.setDocked('top');
    // A docked item is no card any more: it stays in view, and the next one, b, becomes the active
    // card beside it.
    expect(seen(holder)).toEqual(['a', 'b']);
    holder.releaseItem(b);
    expect(seen(holder)).toEqual(['a', 'c']);
    const plain = mount(Container);
    plain.insert(c);
    // Inserting c elsewhere takes it out of holder, which has no undocked item left and so no
    // active one.
    expect([seen(plain), holder.activeItem]).toEqual([['c'], null]);
    holder.insert(b);
    holder.setLayout('flow');
    expect(seen(holder)).toEqual(['a', 'b']);
  });
});

test('pages are added beside others and removed with what they covered coming back', async () => {
  const holder = mount(Container, { layout: 'card', width: 300, height: 300 });
  const [a, b] = notes(holder, { a: null, b: null });
  const [made, other] = [create(Note, { text: 'new' }), create(Note, { text: 'other' })];
  expect(await holder.addItem(made, { animation: 'left', after: a!, destroyActive: true })).toBe(true);
  // destroyActive ends a once made has come in, and made keeps the place that it was given, before
  // b.
  expect([a!.isEnded, holder.placedItems, seen(holder)]).toEqual([true, [made, b], ['new']]);
  // It is in there already: adding it again is refused and changes nothing.
  expect(await holder.addItem(made)).toBe(false);
  await holder.addItem(other, { before: made, setActive: false });
  expect([holder.placedItems, seen(holder)]).toEqual([[other, made, b], ['new']]);
  // b, which stands after the removed page, comes up and is returned; other, which stands before
  // it, stays hidden.
  expect(await holder.removeItem(made, { animation: 'right' })).toBe(b);
  expect([made.isEnded, seen(holder)]).toEqual([true, ['b']]);
});

test('items added after some are gone stand last', () => {
  const holder = mount(Container);
  const [a, b] = notes(holder, { a: null, b: null, c: null });
  a!.end();
  b!.end();
  // If the next place were counted from the single item left, d would get a lower number than c
  // and stand above it.
  notes(holder, { d: null });
  expect(seen(holder)).toEqual(['c', 'd']);
});

test('a container answers for all of its items', () => {
  class Needed extends define(Component, { type: 'test_needed', settings: { value: null as unknown } }) {
    /**
     * Reports its own name as missing while it has no value, which lets the test see whose answer
     * reaches the top.
     */
    override validate() {
      return validation(this.getValue() ? [] : [this.getName()]);
    }
  }
  const holder = mount(Container);
  holder.add(Container).add(Needed, { name: 'City' });
  holder.add(Needed, { name: 'Street', value: 'Main' });
  // City lies one container deeper, so the answers have to be gathered through all levels.
  expect(holder.validate()).toMatchObject({ valid: false, required: ['City'], errors: [] });
  expect(holder.getValues()).toEqual({ Street: 'Main' });
  // With true the search goes into nested containers; holder itself has only one such item.
  expect(holder.getItemsOfType(Needed, true).length).toBe(2);
  expect(holder.getRef('Street')?.isOfType('test_needed')).toBe(true);
});

test('what replaces a container shows the same card', () => {
  class Other extends define(Container, { type: 'test_other' }) {}
  class Page extends define(Container, {
    type: 'test_page',
    eConfig: {
      cards: element(Container, { layout: 'card', height: 300 }),
      first: element(Note, { text: 'first' }),
      second: element(Note, { text: 'second' }),
    },
    eLayout: [{ name: 'cards', children: ['first', 'second'] }],
  }) {}
  const page = mount(Page);
  void page.getCards()!.activate(page.getSecond());
  page.setCards(element(Other));
  // element(Other) says nothing of a layout. That second alone is seen shows that the card layout,
  // the children and the active card have all passed to the replacement.
  expect([page.getCards() instanceof Other, seen(page.getCards()!)]).toEqual([true, ['second']]);
});

test('elements stand in the order of their declaration, below those of the class above', () => {
  // Has no eLayout, so the order of eConfig decides. The spare element is missing until a creator
  // asks for it.
  class Page extends define(Container, {
    type: 'test_page',
    eConfig: {
      head: element(Note, { text: 'head' }),
      more: spare(Note, { text: 'more' }),
      menu: element(Panel),
      body: element(Note, { text: 'body' }),
    },
  }) {}
  // Changes body where it stands, does without head, and adds foot after what it inherits.
  class Longer extends define(Page, {
    type: 'test_longer',
    eConfig: { foot: element(Note, { text: 'foot' }), body: { text: 'longer' }, head: null },
  }) {}
  expect([seen(mount(Page)), seen(mount(Page, { more: true }))]).toEqual([
    ['head', 'body'],
    ['head', 'more', 'body'],
  ]);
  const longer = mount(Longer);
  // The panel stands above the page and not among its items, hence no parent.
  expect([seen(longer), longer.getMenu()!.parent]).toEqual([['longer', 'foot'], null]);
  longer.setHead(true);
  // true brings back the element as Page declared it, in its old place at the top.
  expect(seen(longer)).toEqual(['head', 'longer', 'foot']);
});

test('a layout for phones and one for tablets show the same elements, with what was typed in them', () => {
  class Page extends define(Container, {
    type: 'test_page',
    settings: { isWide: false },
    eConfig: {
      list: element(Note, { text: 'list' }),
      side: element(Container, { docked: 'right', width: 100 }),
      actions: element(Note, { text: 'actions' }),
    },
  }) {
    /**
     * The layout is bound like a setting: turning wide builds side and moves actions into it, and
     * turning back undoes both.
     */
    static bindings = bindings<Page>({
      eLayout: (me) =>
        me.getIsWide() ? ['list', { name: 'side', children: ['actions'] }] : ['actions', 'list'],
      side: (me) => me.getIsWide(),
    });
  }
  const page = mount(Page, { width: 300 });
  const field = document.createElement('input');
  page.getList()!.el.append(field);
  // An element taken out of the document loses the focus, so this shows whether list comes through
  // the change undisturbed.
  field.focus();
  expect([seen(page), page.getSide()]).toEqual([['actions', 'list'], null]);
  const actions = page.getActions();
  page.setIsWide(true);
  settle();
  expect([seen(page), seen(page.getSide()!)]).toEqual([['list'], ['actions']]);
  expect([page.getActions(), document.activeElement]).toEqual([actions, field]);
  page.setIsWide(false);
  settle();
  // side is gone, but actions, which stood in it, has to move out and live on as the same
  // component.
  expect([seen(page), page.getSide(), page.getActions()]).toEqual([['actions', 'list'], null, actions]);
});
