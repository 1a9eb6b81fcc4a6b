const pressable = '.button, .tab, .option, .header, .row, .key, .day';
/** A tap shorter than a frame is seen too. */
const shortestMark = 60;

const pressableOf = (event: Event) => (event.target as Element | null)?.closest?.(pressable) ?? null;

const held = new WeakSet<Element>();
let tapped: Element | null = null;

function press(event: PointerEvent) {
  const touched = event.isPrimary && event.button === 0 ? pressableOf(event) : null;
  if (!touched || touched.matches(':disabled, [aria-disabled="true"]')) return;
  touched.classList.add('pressed');
  const releasing = new AbortController();
  const release = () => {
    releasing.abort();
    setTimeout(() => {
      if (!held.has(touched)) touched.classList.remove('pressed');
    }, shortestMark);
  };
  for (const end of ['pointerup', 'pointercancel', 'dragend', 'dragged'])
    addEventListener(end, release, { signal: releasing.signal, capture: true });
}

/** What the first half of a double tap has met. */
let begunOn: Element | null = null;

/** A choice that has come under a double tap isn't made by its second half: nobody sees that it has changed. */
function remember(event: MouseEvent) {
  tapped = pressableOf(event);
  if (event.detail < 2) begunOn = tapped;
  const choice = event.detail > 1 && (event.target as Element).closest('.choice');
  if (!choice || !begunOn || begunOn.contains(choice)) return;
  event.preventDefault();
  event.stopPropagation();
}

/** Whoever goes on so soon hasn't looked at what is there by now. */
const isSoon = (click: MouseEvent, before: MouseEvent) => click.timeStamp - before.timeStamp < 700;

/** The same for taps, which are made at one place. */
const follows = (tap: MouseEvent, before: MouseEvent) =>
  isSoon(tap, before) && Math.hypot(tap.clientX - before.clientX, tap.clientY - before.clientY) < 30;

/** A tap of somebody who goes on tapping at one place, on what they can't have seen yet. */
let isUnseen = (_tap: MouseEvent) => false;

/** A tap wasn't meant for what it met, nor are those that follow it quickly, unless they meet what is known. */
function ignoreFrom(last: MouseEvent, isKnown: (button: EventTarget | null) => boolean) {
  isUnseen = (tap) => {
    const goesOn = follows(tap, last);
    if (goesOn) last = tap;
    return goesOn && !isKnown(tap.currentTarget);
  };
}

/** For tests, whose taps are another person's. */
export function forgetTaps() {
  isUnseen = () => false;
  clicked = [null, '', null];
  lastClick = begunOn = null;
}

/** A tap has met nothing but the cover. The button that lies under it is meant also afterwards. */
export function tappedInVain(tap: MouseEvent) {
  const under = document.elementsFromPoint(tap.clientX, tap.clientY).find((each) => each.matches('button'));
  const look = under?.innerHTML;
  ignoreFrom(tap, (button) => button === under && under?.innerHTML === look);
}

/** The click before, and whether a finger made it. */
let lastClick: MouseEvent | null = null;
let isFinger = false;

/** Android counts no taps: each of them would be a first one, also the second half of a double tap. */
function countTap(event: MouseEvent) {
  const since = lastClick ? event.timeStamp - lastClick.timeStamp : 0;
  // What a label is for is clicked together with it.
  const isSecond = isFinger && event.detail === 1 && since > 50 && since < 400;
  if (isSecond && follows(event, lastClick!)) Object.defineProperty(event, 'detail', { value: 2 });
  if (event.type === 'click') lastClick = event;
}

/**
 * Marks whatever is touched from the next frame on, where the browser itself waits for a scroll first, and counts taps for
 * everybody who asks which half of a double tap it is.
 */
export function showTouches(): () => void {
  const stopping = new AbortController();
  const options = { signal: stopping.signal, capture: true };
  addEventListener('pointerdown', ({ pointerType }) => (isFinger = pointerType === 'touch'), options);
  for (const type of ['mousedown', 'click'] as const) addEventListener(type, countTap, options);
  document.addEventListener('pointerdown', press, options);
  document.addEventListener('click', remember, options);
  return () => stopping.abort();
}

/** Keeps what was tapped last marked until its page has come, or whatever else it leads to, and answers that. */
export async function stayMarked<T>(until: Promise<T>): Promise<T> {
  const marked = tapped;
  tapped = null;
  if (!marked) return until;
  held.add(marked);
  marked.classList.add('pressed');
  try {
    return await until;
  } finally {
    held.delete(marked);
    marked.classList.remove('pressed');
  }
}

/** The button that was clicked last, what it said, and the click. */
let clicked: readonly [button: EventTarget | null, says: string, click: MouseEvent | null] = [null, '', null];

/** The button that was clicked last outside of messages. */
let source: EventTarget | null = null;

/**
 * False for the second half of a double tap that meets another button, or what the first half has made of it, and for
 * taps of somebody who goes on from there, or as they did while they waited. What has to be looked at first is not
 * meant by quick single taps either.
 */
export function isMeant(click: MouseEvent, says: string, lookFirst = false): boolean {
  const { currentTarget, detail } = click;
  const [button, said, before] = clicked;
  clicked = [currentTarget, says, click];
  // Keys have no detail. Pressed twice, Enter reads a message, and doesn't do again what has led to it. Questions, which
  // have several answers, are answered on purpose.
  const hasRead = before?.detail === 0 && button !== source && (button as Element).matches(':only-child');
  if (!detail && currentTarget === source && hasRead && isSoon(click, before)) {
    clicked = [button, said, click];
    return false;
  }
  if (!(currentTarget as Element).closest('[role=alertdialog]')) source = currentTarget;
  if (detail && isUnseen(click)) return false;
  const tapsOn = detail > 1 || (lookFirst && !!detail && !!before && follows(click, before));
  if (!tapsOn || (button === currentTarget && said === says)) return true;
  ignoreFrom(click, (next) => next !== currentTarget);
  return false;
}

/** What a button of a template does when it is clicked: what it says is what somebody means. */
export const whenMeant = (act: () => unknown) => (click: MouseEvent) => {
  if (isMeant(click, (click.currentTarget as Element).textContent)) void act();
};
