/*
 * Opens and closes a page a thousand times and checks what stays behind: components, bindings,
 * stores, repeating timers, listeners and heap. The page follows an order that outlives it, shows
 * a list with a store of its own, and starts a timer and listeners, so each kind of leftover could
 * occur. A first thousand pages warm up; then the listeners and the heap are noted, and a second
 * thousand are timed and compared with them.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import {
  Base,
  bindings,
  Container,
  create,
  define,
  Display,
  element,
  html,
} from '../src/foundation/component';
import { Button } from '../src/foundation/controls/button';
import { Reads, settle, Watch } from '../src/foundation/reactive';
import { List } from '../src/components/list/list';
import { number, record, text } from '../src/data/record';
import { Store } from '../src/data/store';
import type { Figure } from './bench';

const count = 1000;

/** Lives as long as the application: what a page follows must not hold the page. */
class Order {
  #reads = new Reads();
  #lines = 0;
  get lines() {
    this.#reads.read('lines');
    return this.#lines;
  }
  /**
   * The number is stored before the change is announced, so whoever reads it in answer gets the
   * new one.
   */
  set lines(lines: number) {
    this.#lines = lines;
    this.#reads.changed('lines');
  }
}
const order = new Order();

class Line extends record('bench_line', { NAME: text(), QTY: number() }) {}

/**
 * Weak references do not keep a store alive: one that can still be reached after a collection is
 * held by something else.
 */
const stores: WeakRef<Store>[] = [];

function lineStore() {
  const data = Array.from({ length: 20 }, (_, index) => ({ NAME: `Line ${index}`, QTY: index }));
  const store = new Store({ model: Line, data });
  stores.push(new WeakRef(store));
  return store;
}

class Lines extends define(List, { type: 'lines' }) {
  protected override row({ NAME, QTY }: Line) {
    return html`${NAME} <span>${QTY}</span>`;
  }
}

class Summary extends define(Display, { type: 'summary' }) {
  override template(lines: unknown) {
    return html`<strong>${lines} Products</strong>`;
  }
}

class Page extends define(Container, {
  type: 'bench_page',
  eConfig: {
    summary: element(Summary),
    list: element(Lines, { height: 400 }),
    footer: element(Container, { docked: 'bottom' }),
    btnOrder: element(Button, { text: 'Order', kind: 'go' }),
  },
  eLayout: ['summary', 'list', { name: 'footer', children: ['btnOrder'] }],
}) {
  static bindings = bindings<Page>({
    title: () => `Cart (${order.lines})`,
    summary: { data: () => order.lines },
    list: { store: () => lineStore() },
    btnOrder: () => order.lines > 0,
  });

  protected override ready() {
    super.ready();
    // The callback holds the page through `this`, so an interval that went on running would keep
    // the whole page in memory. Its clearing is therefore handed to `keep`.
    const timer = setInterval(() => this.getTitle(), 60_000);
    this.keep(() => clearInterval(timer));
    this.listen(window, 'resize', () => this.getTitle());
    this.onSeen(() => this.getTitle());
  }
}

function openAndClose(times: number) {
  for (let index = 0; index < times; index++) {
    const page = create(Page);
    document.body.append(page.el);
    // Changed while the page is open, so its bindings have something to follow. At index 0 the
    // condition of the order button is false, from 1 on it is true.
    order.lines = index;
    settle();
    page.end();
  }
}

/** Answers how many stores there still are, and forgets them: their references take room themselves. */
async function countStores(): Promise<number> {
  // The collection has to come first, as a weak reference goes on answering its target until that
  // has been collected.
  await window.heap();
  return stores.splice(0).filter((each) => each.deref()).length;
}

/** Those that repeat; others end by themselves. */
function countTimers() {
  const timers = new Set<number>();
  // The browser's own functions are set aside under other names, because the replacements still
  // call them and pass on the real timer number.
  const { setInterval: start, clearInterval: stop } = window;
  Object.assign(window, {
    setInterval: (step: () => void, time: number) => {
      const timer = start(step, time);
      timers.add(timer);
      return timer;
    },
    clearInterval: (timer: number) => {
      timers.delete(timer);
      stop(timer);
    },
  });
  return () => timers.size;
}

/** Listeners on what outlives a page. */
function countListeners() {
  let listeners = 0;
  for (const target of [window, document]) {
    const { addEventListener: add, removeEventListener: remove } = target;
    target.addEventListener = (...args: Parameters<typeof add>) => {
      listeners++;
      // Taken off its object, the function no longer knows whom it belongs to, so the target is
      // given again.
      add.apply(target, args);
    };
    target.removeEventListener = (...args: Parameters<typeof remove>) => {
      listeners--;
      remove.apply(target, args);
    };
  }
  return () => listeners;
}

export async function run(): Promise<Figure[]> {
  // Both counters are installed before the first page opens, since they see only calls made
  // through their replacements.
  const [listeners, timers] = [countListeners(), countTimers()];
  // The browser keeps what it has compiled for the first pages, and code that came with them keeps its listeners.
  openAndClose(count);
  await countStores();
  const listenersBefore = listeners();
  const before = await window.heap();
  const start = performance.now();
  openAndClose(count);
  const time = (performance.now() - start) / count;
  // Has to come before the heap is read: it drops this run's thousand references, just as the
  // earlier call dropped those of the warm-up.
  const storesAlive = await countStores();
  const after = await window.heap();
  return [
    { name: 'a page opened and closed', value: time, unit: ' ms' },
    { name: `heap after ${count} pages`, value: (after / before) * 100, limit: 105, unit: ' %' },
    { name: 'components alive', value: Base.live, limit: 0 },
    { name: 'bindings alive', value: Watch.live, limit: 0 },
    { name: 'stores alive', value: storesAlive, limit: 0 },
    { name: 'timers alive', value: timers(), limit: 0 },
    { name: 'listeners alive', value: listeners() - listenersBefore, limit: 0 },
  ];
}
