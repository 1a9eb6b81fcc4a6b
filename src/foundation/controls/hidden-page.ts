import { Reads } from '../reactive';
import './hidden-page.css';

const hidden = 'unseen';
let reasons = 0;
let shown: Promise<void> | null = null;
let show = () => {};
/** What had the keyboard, which nothing that is hidden can keep. */
let typedInto: HTMLElement | null = null;
const reads = new Reads();

/**
 * Until it is known who sits there, nobody sees, hears or leaves what is on the screen; it stays as it is. Only
 * questions that come from now on are seen. Answers how to show the page again.
 */
export function hidePage(): () => void {
  if (!reasons++) {
    typedInto = document.activeElement as HTMLElement | null;
    const questions = document.querySelectorAll('.message-box');
    for (const each of [document.body, ...questions]) each.classList.add(hidden);
    shown = new Promise((resolve) => (show = resolve));
    reads.changed('shown');
  }
  let isOver = false;
  return () => {
    if (isOver) return;
    isOver = true;
    if (--reasons) return;
    for (const each of document.querySelectorAll(`.${hidden}`)) each.classList.remove(hidden);
    if (document.activeElement === document.body) typedInto?.focus({ preventScroll: true });
    shown = null;
    reads.changed('shown');
    show();
  };
}

/** Settles once a hidden page is shown again; null while it isn't hidden. */
export function pageShown() {
  reads.read('shown');
  return shown;
}
