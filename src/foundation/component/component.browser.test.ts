import { describe, expect, test } from 'vitest';
import { Observable } from '../events';
import { Reads, settle } from '../reactive';
import { mount } from '../testing/mount';
import { bindings, Component, Container, define, element, field, type FieldHolder } from './index';

class Line extends Observable implements FieldHolder<{ qty: number }> {
  declare readonly $values: { qty: number };
  #reads = new Reads();
  constructor(private value: number) {
    super();
  }
  get(name: 'qty') {
    this.#reads.read(name);
    return this.value;
  }
  set(name: 'qty', value: number) {
    this.value = value;
    this.#reads.changed(name);
  }
}

const Key = define(Component, { type: 'key_button', settings: { text: '', value: 0 } });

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
  static bindings = bindings<Row>({
    note: (me) => me.getIsOpen(),
    more: { value: field((me: Row) => me.getLine(), 'qty') },
    title: (me) => `Quantity ${me.getLine()?.get('qty') ?? 'unknown'}`,
  });
}

const show = (line: Line | null = null) => mount(Row, { line });
const texts = (container: Container): string[] =>
  container.items.map((each) =>
    each instanceof Container ? `(${texts(each).join(' ')})` : (each as InstanceType<typeof Key>).getText(),
  );

describe('elements', () => {
  test('stand where the layout says, also when they come and go', () => {
    const row = show();
    expect(texts(row)).toEqual(['(- +)']);
    row.setIsOpen(true);
    settle();
    expect(texts(row)).toEqual(['(- +)', 'note']);
    row.setLess(false);
    row.setLess(true);
    expect(texts(row)).toEqual(['(- +)', 'note']);
  });

  test('move into the container that takes the place of theirs', () => {
    class Wide extends define(Container, { type: 'wide' }) {}
    const row = show();
    const more = row.getMore();
    row.setHead(element(Wide));
    expect(texts(row)).toEqual(['(- +)']);
    expect(row.getMore()).toBe(more);
    expect(more!.isEnded).toBe(false);
  });
});

test('a two-way binding writes into the record that it shows, and follows another', () => {
  const [first, second] = [new Line(1), new Line(5)];
  const row = show(first);
  row.getMore()!.setValue(2);
  expect(first.get('qty')).toBe(2);
  row.setLine(second);
  expect(row.getTitle()).toBe('Quantity 5');
  expect(row.getMore()!.getValue()).toBe(5);
  row.getMore()!.setValue(6);
  expect([first.get('qty'), second.get('qty')]).toEqual([2, 6]);
});
