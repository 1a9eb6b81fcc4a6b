import './mask.css';

let cover: HTMLElement | null = null;

/** What has the person's attention: the message box on top, else the page. */
const top = (): Element => [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body;

function refuseKeys(event: KeyboardEvent) {
  if (top() !== cover?.parentElement) return;
  event.preventDefault();
  event.stopPropagation();
}

function makeCover(): HTMLElement {
  const made = document.createElement('div');
  made.className = 'mask waiting load-mask';
  made.role = 'status';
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
  // It has been waited for already.
  cover?.classList.remove('load-mask');
  place();
}

/** Stops taps and keys at once, and shows a moment later that an answer is awaited. */
export function mask(text = 'Loading...') {
  cover ??= makeCover();
  const [turning, plate] = [document.createElement('span'), document.createElement('div')];
  turning.className = 'turning';
  plate.className = 'awaited';
  plate.append(turning, text);
  cover.replaceChildren(plate);
  place();
}

export function unmask() {
  removeEventListener('keydown', refuseKeys, true);
  cover?.remove();
  cover = null;
}

/** An answer is awaited, and nothing can be done meanwhile. */
export const isMasked = () => cover !== null;
