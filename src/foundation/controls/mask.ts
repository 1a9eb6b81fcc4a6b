import { typedField } from '../keyboard';
import './mask.css';
import { tappedInVain } from './touch';

let cover: HTMLElement | null = null;
/** Nothing can be done until an answer has come. */
let isBlocking = false;
/** Pages on their way: whoever waits for one may go elsewhere. */
const awaited = new Set<symbol>();

/** What has the person's attention: the message box on top, else the page. */
const top = (): Element => [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body;

function refuseKeys(event: KeyboardEvent) {
  // Those with Alt are the browser's, such as going back.
  if (event.altKey || event.metaKey || !isBlocking || top() !== cover?.parentElement) return;
  // Whoever types goes on, also to the next field: texts would lack letters, or end in the field before.
  if (typedField() && !['Enter', 'Escape'].includes(event.key)) return;
  // Also from a field in which Enter has just chosen something.
  if (event.key === 'Tab' && (event.target as Element).matches('input')) return;
  event.preventDefault();
  event.stopPropagation();
}

function makeCover(): HTMLElement {
  const made = document.createElement('div');
  made.className = 'mask waiting load-mask';
  made.role = 'status';
  // Whoever taps sees at once why nothing comes of it.
  made.addEventListener('pointerdown', (tap) => {
    made.classList.remove('load-mask');
    tappedInVain(tap);
  });
  // What is being typed keeps its field and its keyboard.
  made.addEventListener('mousedown', (event) => event.preventDefault());
  addEventListener('keydown', refuseKeys, true);
  return made;
}

/** Puts the cover over everything; when what it lies in closes, it moves to what is on top then. */
function place() {
  const host = top();
  if (!cover || cover.parentElement === host) return;
  host.append(cover);
  host.addEventListener('close', moveOn, { once: true });
}

function moveOn() {
  // The answer has been waited for already.
  cover?.classList.remove('load-mask');
  place();
}

function show(text: string) {
  cover ??= makeCover();
  const [turning, plate] = [document.createElement('span'), document.createElement('div')];
  turning.className = 'turning';
  plate.className = 'awaited';
  plate.append(turning, text);
  cover.replaceChildren(plate);
  place();
}

function update() {
  cover?.classList.toggle('passing', !isBlocking);
  if (isBlocking || awaited.size) return;
  removeEventListener('keydown', refuseKeys, true);
  cover?.remove();
  cover = null;
}

/** Stops taps and keys at once, and shows a moment later that an answer is awaited. */
export function mask(text = 'Loading...') {
  isBlocking = true;
  show(text);
  update();
}

export function unmask() {
  isBlocking = false;
  update();
}

/** Shows a moment later that a page is on its way, and lets taps pass; answers how to end that. */
export function showAwaited(): () => void {
  const page = Symbol('page');
  awaited.add(page);
  if (!cover) show('Loading...');
  update();
  return () => {
    awaited.delete(page);
    update();
  };
}

/** An answer is awaited, and nothing can be done meanwhile. */
export const isMasked = () => isBlocking;
