/*
 * Pins down how components get their settings, elements, bindings and events, by mounting small
 * classes made for it. Line plays the record, Key is a leaf, and Row joins them: its bindings turn
 * a Line into a title, a value and a note. The tests change a record or a setting and compare what
 * came of it. Reading a bound setting gives its current value at once; what follows unread, such
 * as an event, is looked at after settle().
 */
import { describe, expect, test, vi } from 'vitest';
import { Observable } from '../events';
import { onBindingError, Reads, settle } from '../reactive';
import { mount } from '../testing/mount';
import {
  Base,
  bindings,
  bound,
  Component,
  Container,
  create,
  define,
  element,
  field,
  type FieldHolder,
  type Kind,
  named,
  register,
} from './index';

interface Values {
  qty: number;
  comment: string;
}

/** A record as far as bindings need one. */
class Line extends Observable implements FieldHolder<Values> {
  /**
   * For the type checker alone: field() takes names and value types from it, and no property is
   * made at run time.
   */
  declare readonly $values: Values;
  #reads = new Reads();
  #values: Values;
  constructor(qty: number, comment = '') {
    super();
    this.#values = { qty, comment };
  }
  get<Name extends keyof Values>(name: Name) {
    this.#reads.read(name);
    return this.#values[name];
  }
  set<Name extends keyof Values>(name: Name, value: Values[Name]) {
    // Stored before changed() is called, so that whoever reads again because of it gets the new
    // value.
    this.#values[name] = value;
    this.#reads.changed(name);
  }
}

const listener = () => vi.fn<(...args: unknown[]) => void>();

/**
 * A leaf whose value may be anything, so that a number from a record can be bound to it.
 */
class Key extends define(Component, {
  type: 'test_key',
  settings: { text: '', value: null as unknown, tapped: null as (() => void) | null },
  events: {} as { tap: [times: number]; hold: []; save: [by: Component] },
}) {}

class Row extends define(Container, {
  type: 'test_row',
  settings: { line: null as Line | null, isOpen: false },
  eConfig: {
    head: element(Container),
    less: element(Key, { text: '-' }),
    more: element(Key, { text: '+' }),
    note: element(Key, { text: 'note' }),
  },
  eLayout: [{ name: 'head', children: ['less', 'more'] }, 'note'],
}) {
  /**
   * The button's value is bound both ways through field(), the title and the note's text one way.
   * The note exists only while isOpen is set, and without a line the title is "Quantity unknown".
   */
  static bindings = bindings<Row>({
    title: (me) => `Quantity ${me.getLine()?.get('qty') ?? 'unknown'}`,
    more: { value: field((me: Row) => me.getLine(), 'qty') },
    note: { when: (me) => me.getIsOpen(), text: (me) => me.getLine()?.get('comment') },
  });
}

/**
 * A nested container becomes a pair of brackets: a head with "-" and "+" before a note "red" gives
 * ["(- +)", "red"]. Whatever isn't a container is taken for a Key.
 */
const texts = (container: Container): string[] =>
  container.placedItems.map((each) =>
    each instanceof Container ? `(${texts(each).join(' ')})` : (each as Key).getText(),
  );

describe('settings', () => {
  test('are applied when first read, whatever the order, each once', () => {
    const steps: string[] = [];
    class Steps extends define(Component, { type: 'steps', settings: { first: 1, second: 2, third: 0 } }) {
      /**
       * Reads a setting that is declared after it and must therefore be applied on demand.
       */
      applyFirst(first: number) {
        return first + this.getSecond();
      }
      updateFirst(first: number) {
        steps.push(`first ${first}`);
      }
      updateSecond(second: number, old?: number) {
        steps.push(`second ${second} after ${old}`);
        this.setThird(second);
      }
      updateThird(third: number) {
        steps.push(`third ${third}`);
      }
    }
    const made = mount(Steps, { second: 5 });
    // Applying first asks for second, so second is done before it and sets third to 5; then first
    // becomes 1 + 5 = 6. The declared 0 of third must not be applied afterwards.
    expect(steps).toEqual(['second 5 after undefined', 'third 5', 'first 6']);
    const changed = listener();
    made.on('second_changed', changed);
    made.setSecond(5);
    made.setSecond(7);
    // Setting 5 over 5 is no change and tells nothing. The step to 7 is told once, with the new
    // value before the old.
    expect(changed.mock.calls).toEqual([[made, 7, 5]]);
  });

  test('cannot be read before they are there, nor set by a wrong name', () => {
    class Hasty extends define(Component, { type: 'hasty', settings: { text: 'x' } }) {
      /**
       * A field initialiser runs in the constructor, before create() has handed over any settings.
       */
      early = this.getText();
    }
    expect(() => create(Hasty)).toThrow('hasty: "text" was read before');
    // create() threw, so there is no component that could be ended; live is set back by hand.
    Base.live = 0;
    // @ts-expect-error: a setting that it doesn't declare
    expect(() => create(Key, { texts: 1 })).toThrow('test_key has no setting "texts"');
    Base.live = 0;
  });

  test('the nearest word counts: the creator’s, then the subclass’s, then the class’s', () => {
    class Plain extends define(Row, {
      type: 'plain',
      settings: { title: 'Row' },
      eConfig: { more: { value: 3 } },
    }) {}
    class Follows extends define(Plain, { type: 'follows' }) {
      static bindings = bindings<Follows>({ title: (me) => (me.getIsOpen() ? 'Open' : undefined) });
    }
    const line = new Line(2, 'red');
    const titles = [Row, Plain, Follows].map((kind: Kind<Row>) => mount(kind, { line }).getTitle());
    // Plain's declared title replaces the binding that it inherits from Row. The binding of
    // Follows gives undefined while it is closed, which counts as saying nothing, so Plain's "Row"
    // shows through.
    expect(titles).toEqual(['Quantity 2', 'Row', 'Row']);
    expect(mount(Plain, { line }).getMore()!.getValue()).toBe(3);
    expect(mount(Row, { line, title: 'Given' }).getTitle()).toBe('Given');
    const given = mount(Row, { line, isOpen: true, more: { value: 8 }, note: { text: 'given' } });
    // What the creator says of an element outranks the class's bindings for it: 8 instead of the
    // line's 2, "given" instead of "red".
    expect([given.getMore()!.getValue(), given.getNote()!.getText()]).toEqual([8, 'given']);
    const follows = mount(Follows, { isOpen: true });
    // The title was "Open" until now; it must fall back to the declared one and not keep the last
    // value that the binding gave.
    follows.setIsOpen(false);
    expect(follows.getTitle()).toBe('Row');
  });
});

describe('elements', () => {
  test('stand where the layout says, also when they come and go', () => {
    const row = mount(Row, { line: new Line(1, 'red') });
    expect([texts(row), row.getNote()]).toEqual([['(- +)'], null]);
    row.setIsOpen(true);
    settle();
    expect(texts(row)).toEqual(['(- +)', 'red']);
    const less = row.getLess()!;
    row.setLess(false);
    // false has ended the element, and true builds another from its declaration. It takes the old
    // place before "+", not the end of the head.
    row.setLess(true);
    expect([texts(row), less.isEnded, row.getLess()!.isEnded]).toEqual([['(- +)', 'red'], true, false]);
  });

  test('are changed by settings, replaced by another class, and move into a new container', () => {
    class Wide extends define(Container, { type: 'wide' }) {}
    class Other extends define(Key, { type: 'other' }) {}
    const row = mount(Row);
    const more = row.getMore()!;
    row.setMore({ text: 'more' });
    row.setHead(element(Wide));
    // Plain settings change the component that is there. The new head takes over its children, so
    // more is still the same object.
    expect([texts(row), row.getMore(), more.isEnded]).toEqual([['(- more)'], more, false]);
    row.setMore(element(Other));
    // Another class means another component: the old one ends, and the new one starts from the
    // declared "+", without the text that was set in between.
    expect([texts(row), row.getMore() instanceof Other, more.isEnded]).toEqual([['(- +)'], true, true]);
  });

  test('of other packages appear when they arrive, if they are still wanted', async () => {
    class Page extends define(Container, {
      type: 'test_page',
      settings: { wantsLate: true },
      eConfig: {
        late: named<Key>('test_late', { text: 'late' }),
        never: named<Key>('test_never'),
        last: element(Key, { text: 'last' }),
      },
      eLayout: ['late', 'never', 'last'],
    }) {
      static bindings = bindings<Page>({ late: (me) => me.getWantsLate() });
    }
    // One page goes on waiting, one no longer wants the element when it arrives, and one has ended
    // by then.
    const [page, other, ended] = [mount(Page), mount(Page), mount(Page)];
    expect(texts(page)).toEqual(['last']);
    other.setWantsLate(false);
    settle();
    ended.end();
    const missing = new Error('Not to be had the first time');
    const [load, errors] = [vi.fn<() => Promise<never>>(), vi.fn<(error: unknown) => void>()];
    // The first load fails and the next ones bring the class, so the element can only appear if
    // loading is tried again.
    load.mockRejectedValueOnce(missing).mockResolvedValue(Key as never);
    onBindingError(errors);
    register('test_late' as never, load);
    // "never" has no class registered and simply leaves no trace between its neighbours.
    await expect.poll(() => texts(page)).toEqual(['late', 'last']);
    expect(errors.mock.calls).toEqual([[missing]]);
    expect(texts(other)).toEqual(['last']);
    other.setWantsLate(true);
    settle();
    // The class is there by now, so settle() is enough and nothing has to be polled.
    expect(texts(other)).toEqual(['late', 'last']);
  });
});

describe('bindings', () => {
  test('two ways: they write into the record shown, follow another, and without one nothing can be changed', () => {
    const [first, second] = [new Line(1), new Line(5)];
    const row = mount(Row, { line: first });
    const more = row.getMore()!;
    more.setValue(2);
    expect(first.get('qty')).toBe(2);
    row.setLine(second);
    expect([row.getTitle(), more.getValue()]).toEqual(['Quantity 5', 5]);
    more.setValue(6);
    // The write goes into the record shown now; the one shown before keeps its 2.
    expect([first.get('qty'), second.get('qty')]).toEqual([2, 6]);
    row.setLine(null);
    settle();
    more.setValue(7);
    // Without a record there is nowhere to write: the 7 is dropped, and the value is the declared
    // null.
    expect([more.getValue(), second.get('qty')]).toEqual([null, 6]);
  });

  test('an error in one reaches nobody else, and it recovers', () => {
    const errors: unknown[] = [];
    onBindingError((error) => errors.push(error));
    const line = new Line(1);
    const fails = mount(Key, {
      text: bound(() => {
        // Reads the line before it throws, so the binding still depends on qty and hears of the
        // change to 3.
        if (line.get('qty') === 2) throw new Error('two');
        return String(line.get('qty'));
      }),
    });
    const follows = mount(Key, { text: bound(() => `also ${line.get('qty')}`) });
    line.set('qty', 2);
    settle();
    // The failing binding keeps its last good value, "1", while its neighbour on the same record
    // goes on to "also 2".
    expect([fails.getText(), follows.getText(), errors.length]).toEqual(['1', 'also 2', 1]);
    line.set('qty', 3);
    expect(fails.getText()).toBe('3');
  });

  test('what one says about an element of an element joins what was declared of it', () => {
    class Page extends define(Container, {
      type: 'test_joining',
      settings: { isOver: false },
      eConfig: { row: element(Row, { more: { text: 'Add' } }) },
    }) {
      /**
       * An object is laid over what is declared, so "Add" from eConfig and the 1 from here hold
       * together; null takes the element away.
       */
      static bindings = bindings<Page>({ row: { more: (me) => (me.getIsOver() ? null : { value: 1 }) } });
    }
    const page = mount(Page);
    const more = page.getRow()!.getMore()!;
    expect([more.getText(), more.getValue()]).toEqual(['Add', 1]);
    page.setIsOver(true);
    expect(page.getRow()!.getMore()).toBeNull();
  });

  test('changes made together are delivered together, and nothing follows after its end', () => {
    const line = new Line(1);
    const shown = listener();
    const row = mount(Row, { line });
    row.on('title_changed', shown);
    line.set('qty', 2);
    line.set('qty', 3);
    settle();
    // The 2 was overwritten before settle(), so listeners hear only of the 3.
    expect(shown.mock.calls.map(([, title]) => title)).toEqual(['Quantity 3']);
    row.end();
    line.set('qty', 4);
    settle();
    row.setTitle('late');
    // After the end neither the record nor a setter changes the title, and no event is fired.
    expect([shown.mock.calls.length, row.getTitle()]).toEqual([1, 'Quantity 3']);
    const stopped = listener();
    row.keep(stopped);
    // No later end would run what is handed to keep() now, so it is run at once.
    expect(stopped).toHaveBeenCalled();
  });
});

test('events pass to one other component, and a listener may refuse what is about to happen', () => {
  const [source, first, second] = [mount(Key), mount(Key), mount(Key)];
  const [heardFirst, heardSecond] = [listener(), listener()];
  first.on('tap', heardFirst);
  second.on('tap', heardSecond);
  source.addEventPT(first, ['tap', 'hold']);
  source.addEventPT(second, 'tap');
  source.fire('tap', 1);
  // The second target has replaced the first for "tap". The event is fired as second's own, with
  // the source added after its arguments.
  expect([heardFirst.mock.calls, heardSecond.mock.calls]).toEqual([[], [[second, 1, source]]]);
  source.removeEventPT('tap');
  source.fire('tap', 2);
  expect(heardSecond).toHaveBeenCalledTimes(1);
  // A listener to "before" and the event's name that returns false stops act(): it gives false,
  // and the save itself isn't called.
  source.on('beforesave', () => false);
  // @ts-expect-error: a name that it doesn't declare
  source.on('befoersave', () => {});
  // @ts-expect-error: what it tells isn't a text
  source.on('tap', (_source, times: string) => times);
  const save = listener();
  expect([source.act('save', [source], save), save.mock.calls]).toEqual([false, []]);
});
