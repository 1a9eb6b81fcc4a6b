/*
 * Scrolls a list of fifty thousand rows of uneven height, drawn once by VirtualRows and once by
 * TanStack's virtual core, with the processor slowed. Both use the same scroller, blank rows and
 * drawing, and take turns for three rounds. Each pass gathers the times between frames, the frames
 * without a row in the middle and the largest unexpected shift of a row. The peer sets the limit
 * for the frame times, while those for empty middles and jumps are fixed.
 */
import { Virtualizer, elementScroll, observeElementOffset, observeElementRect } from '@tanstack/virtual-core';
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import '../src/foundation/list/list.css';
import { VirtualRows } from '../src/foundation/list/virtual-rows';
import { percentile, type Figure } from './bench';

const count = 50_000;
/**
 * From 40 to 160 px, and the same for an index each time: row 0 has 40, row 1 has 94. Any 121 rows
 * in sequence average 100 px, the guess that both lists are given.
 */
const heightOf = (index: number) => 40 + ((index * 7919) % 121);
const nextFrame = () => new Promise<number>((done) => requestAnimationFrame(done));

function scroller() {
  const el = document.createElement('div');
  // Without `overflow-anchor: none` the browser may move the scroll position itself when rows
  // change their height, and the jumps measured would not be the list's own.
  el.style.cssText = 'position: relative; height: 700px; overflow: auto; overflow-anchor: none';
  const holder = document.createElement('div');
  holder.style.position = 'relative';
  el.append(holder);
  document.body.replaceChildren(el);
  return { el, holder };
}

function draw(row: HTMLElement, index: number) {
  row.style.height = `${heightOf(index)}px`;
  row.dataset.index = String(index);
  row.firstElementChild!.textContent = `Row ${index}`;
  row.lastElementChild!.textContent = `$${(index / 100).toFixed(2)}`;
}

function blank() {
  const row = document.createElement('div');
  row.style.cssText = 'display: flex; justify-content: space-between';
  row.append(document.createElement('span'), document.createElement('span'));
  return row;
}

function ours() {
  const { el, holder } = scroller();
  const source = { count, create: blank, draw };
  const rows = new VirtualRows({ scroller: el, holder, source, guessedHeight: 100 });
  rows.reset();
  return { el, end: () => rows.end() };
}

function peer() {
  const { el, holder } = scroller();
  const shown = new Map<number, HTMLElement>();
  const free: HTMLElement[] = [];
  const render = () => {
    holder.style.height = `${rows.getTotalSize()}px`;
    const items = rows.getVirtualItems();
    const wanted = new Set(items.map((item) => item.index));
    // Rows that went out of range are hidden and set aside before new ones are sought, so the next
    // loop can use them again at once instead of making more elements.
    for (const [index, row] of shown) {
      if (wanted.has(index)) continue;
      shown.delete(index);
      row.style.visibility = 'hidden';
      free.push(row);
    }
    for (const item of items) {
      let row = shown.get(item.index);
      if (!row) {
        row = free.pop() ?? holder.appendChild(blank());
        row.style.position = 'absolute';
        row.style.inset = '0 0 auto';
        row.style.visibility = '';
        draw(row, item.index);
        shown.set(item.index, row);
        // Comes after draw, since the virtualizer finds out which row it is measuring from
        // `data-index`.
        rows.measureElement(row);
      }
      row.style.transform = `translateY(${item.start}px)`;
    }
  };
  const rows = new Virtualizer<HTMLElement, HTMLElement>({
    count,
    getScrollElement: () => el,
    estimateSize: () => 100,
    overscan: 3,
    scrollToFn: elementScroll,
    observeElementRect,
    observeElementOffset,
    onChange: render,
  });
  // These two calls are what a framework adapter would do: the second attaches the virtualizer to
  // its scroller, and the first answers the function that detaches it again.
  const end = rows._didMount();
  rows._willUpdate();
  render();
  return { el, end };
}

interface Run {
  readonly frames: number[];
  readonly empty: number;
  readonly jump: number;
}

/** The row in the middle of the view and where it stands. */
function middle(el: HTMLElement) {
  const { left, top, height } = el.getBoundingClientRect();
  // The point may hit a span, so the search climbs to the row around it. Where no row is painted
  // there is no result, which scroll counts as an empty middle.
  const found = document.elementFromPoint(left + 200, top + height / 2)?.closest<HTMLElement>('[data-index]');
  return found && { index: found.dataset.index, top: found.getBoundingClientRect().top };
}

async function scroll(make: () => { el: HTMLElement; end(): void }): Promise<Run> {
  const { el, end } = make();
  await nextFrame();
  await nextFrame();
  const frames: number[] = [];
  let [empty, jump] = [0, 0];
  let last = await nextFrame();
  for (const direction of [1, -1]) {
    for (let frame = 0; frame < 150; frame++) {
      const before = middle(el);
      // The element itself is kept across the frame, to see where the same row has gone.
      const row = before && el.querySelector<HTMLElement>(`[data-index="${before.index}"]`);
      el.scrollTop += direction * 400;
      const now = await nextFrame();
      frames.push(now - last);
      last = now;
      if (!middle(el)) empty++;
      // An element that was hidden or given to another index in the meantime says nothing about a
      // jump. The visibility has to be asked for explicitly, as the peer hides its spare rows that
      // way.
      if (!row?.checkVisibility({ visibilityProperty: true }) || row.dataset.index !== before!.index)
        continue;
      // Scrolling up by 400 px should move a row down by as much: one that stood at 100 and now
      // stands at 507 has jumped by 7. At the very top the step may have been cut short, so it is
      // left out.
      if (direction < 0 && el.scrollTop > 0) {
        jump = Math.max(jump, Math.abs(row.getBoundingClientRect().top - before!.top - 400));
      }
    }
  }
  end();
  return { frames, empty, jump };
}

export async function run(): Promise<Figure[]> {
  await window.throttle(4);
  const runs: Record<'ours' | 'peer', Run[]> = { ours: [], peer: [] };
  for (let round = 0; round < 3; round++) {
    runs.peer.push(await scroll(peer));
    runs.ours.push(await scroll(ours));
  }
  await window.throttle(1);
  const p95 = (all: Run[]) =>
    percentile(
      all.flatMap((each) => each.frames),
      0.95,
    );
  // Frames come at the screen's beat: what differs by less than a tenth of a millisecond is equal.
  const limit = Number((p95(runs.peer) + 0.1).toFixed(2));
  return [
    { name: '95th percentile between frames', value: p95(runs.ours), limit, unit: ' ms' },
    {
      name: 'frames with an empty middle',
      value: Math.max(...runs.ours.map((each) => each.empty)),
      limit: 0,
    },
    {
      name: 'largest jump on the way up',
      value: Math.max(...runs.ours.map((each) => each.jump)),
      limit: 1,
      unit: ' px',
    },
    { name: 'peer: empty middles', value: Math.max(...runs.peer.map((each) => each.empty)) },
    { name: 'peer: jump', value: Math.max(...runs.peer.map((each) => each.jump)), unit: ' px' },
  ];
}
