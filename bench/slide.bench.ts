/*
 * Measures how smoothly a page with a list of 500 lines slides in on a slowed processor, against
 * an empty page. Each opening pushes a new page onto one navigation stack, watches it frame by
 * frame until the stack reports it open, and goes back without animation so that the next starts
 * from the same page. The gaps between moving frames are pooled over all rounds for the
 * percentile, while the wait before the first movement is kept apart.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import { Container, create, define, html, type Component } from '../src/foundation/component';
import { List } from '../src/components/list/list';
import { NavContainer } from '../src/components/navigation';
import { number, record, text } from '../src/data/record';
import { Store } from '../src/data/store';
import { median, percentile, type Figure } from './bench';

const rounds = 12;
const nextFrame = () => new Promise<number>((done) => requestAnimationFrame(done));

const Line = record('bench_line', { name: text(), item: text(), note: text(), amount: number() });
type Line = InstanceType<typeof Line>;

class Lines extends define(List<Line>, {
  type: 'bench_lines',
  settings: {
    title: 'Open Orders',
    swipeActions: [{ text: 'Add To Cart', icon: 'shopping-cart', handler: () => {} }],
  },
  eConfig: {
    columnHeader: {
      headers: [
        { text: 'ITEM', sort: 'name' },
        { text: 'AMOUNT', sort: 'amount', isEnd: true },
      ],
    },
    pullRefresh: true,
  },
}) {
  protected override row({ name, item, note, amount }: Line) {
    return html`<span class="main">
      <span class="name">${name}</span>
      <span class="more"
        ><span>Item: <span class="code">${item}</span></span></span
      >
      <span class="small">${note}</span>
      <span class="amount">$${amount}</span>
    </span>`;
  }
}

const data = Array.from({ length: 500 }, (_, at) => ({
  name: `Bearing ${at}`,
  item: String(471182 + at),
  note: 'Deep groove ball bearing, two contact seals. '.repeat(1 + (at % 3)),
  amount: at * 3.25,
}));

/**
 * Called anew for each opening, so building the page and its store is part of the wait.
 */
const makers = {
  empty: () => create(Container, { title: 'Empty', cls: 'paper' }),
  list: () => create(Lines, { store: new Store({ model: Line, data }) }),
};

interface Slide {
  readonly frames: readonly number[];
  /** From the tap until the page moves. */
  readonly wait: number;
}

/** Opens a page as a tap does, and notes the time between frames for as long as it moves. */
async function open(stack: NavContainer, make: () => Component): Promise<Slide> {
  const start = await nextFrame();
  const page = make();
  let isOpen = false;
  // Not awaited, because the loop below has to watch the frames while the page is moving.
  void stack.addItem(page, { animation: 'left' }).then(() => (isOpen = true));
  const frames: number[] = [];
  let [wait, last] = [0, start];
  while (!isOpen) {
    const now = await nextFrame();
    // An animation that is still pending may have no current time; that becomes 0 and doesn't
    // count as moving.
    const isMoving = page.el.getAnimations().some((each) => Number(each.currentTime) > 0);
    // Comes before `wait` is set, so the gap that ends in the first moving frame belongs to the
    // wait alone. With a start at 1000 and moving frames at 1050 and 1066, `wait` is 50 and
    // `frames` holds 16.
    if (isMoving && wait) frames.push(now - last);
    if (isMoving) wait ||= now - start;
    last = now;
  }
  await stack.goBack({ animate: false });
  return { frames, wait };
}

export async function run(): Promise<Figure[]> {
  const stack = create(NavContainer);
  stack.el.style.cssText = 'position: fixed; inset: 0 auto auto 0; inline-size: 400px; block-size: 800px';
  document.body.append(stack.el);
  stack.add(Lines, { store: new Store({ model: Line, data }) });
  // Slows the processor to a quarter once the stack stands; the rate of 1 after the rounds undoes
  // it.
  await window.throttle(4);
  const slides: Record<'empty' | 'list', Slide[]> = { empty: [], list: [] };
  // The two kinds take turns, so a machine that slows down during the run affects both.
  for (let round = 0; round < rounds; round++)
    for (const name of ['empty', 'list'] as const) slides[name].push(await open(stack, makers[name]));
  await window.throttle(1);
  stack.end();
  const p95 = (all: readonly Slide[]) =>
    percentile(
      all.flatMap(({ frames }) => frames),
      0.95,
    );
  // The limit moves with the machine: if the empty page reaches 20 ms, the list may take 24.
  return [
    {
      name: '95th percentile between frames while a page with a list slides in',
      value: p95(slides.list),
      limit: p95(slides.empty) * 1.2,
      unit: ' ms',
    },
    { name: 'frames seen', value: slides.list.flatMap(({ frames }) => frames).length },
    {
      name: 'from the tap until the page moves',
      value: median(slides.list.map(({ wait }) => wait)),
      unit: ' ms',
    },
    { name: 'the same of an empty page', value: median(slides.empty.map(({ wait }) => wait)), unit: ' ms' },
  ];
}
