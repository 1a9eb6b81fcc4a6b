type Seen = (isNew: boolean) => void;

/** Who wants to know, and whether the element is in view as far as they know. */
const watched = new Map<Element, Map<Seen, boolean>>();
/** At the last call. */
const sizes = new WeakMap<Element, string>();
const noSize = '0 0 0 0';
let observer: ResizeObserver | null = null;

function sizeOf(el: Element): string {
  const { width, height } = el.getBoundingClientRect();
  // A scroll bar takes room inside.
  return [width, height, el.clientWidth, el.clientHeight].join(' ');
}

function depthOf(el: Element): number {
  let depth = 0;
  for (let each = el.parentElement; each; each = each.parentElement) depth++;
  return depth;
}

/**
 * What the callbacks have resized themselves, such as a list by its rows, is looked at again in the next frame.
 * The browser would take it for an endless loop in this one and report an error, unless it lies deeper.
 */
function postpone(targets: readonly Element[]) {
  const depth = Math.min(...targets.map(depthOf));
  const resized = [...watched.keys()].filter(
    (el) => depthOf(el) <= depth && (sizes.get(el) ?? noSize) !== sizeOf(el),
  );
  if (!resized.length) return;
  for (const el of resized) observer!.unobserve(el);
  requestAnimationFrame(() => {
    for (const el of resized) if (watched.has(el)) observer!.observe(el);
  });
}

function observed(entries: readonly ResizeObserverEntry[]) {
  for (const { target } of entries) sizes.set(target, sizeOf(target));
  for (const { target, contentRect } of entries) {
    const isShown = contentRect.width > 0 || contentRect.height > 0;
    const callbacks = watched.get(target);
    for (const [seen, wasShown] of callbacks ?? []) {
      callbacks!.set(seen, isShown);
      if (isShown) seen(!wasShown);
    }
  }
  postpone(entries.map(({ target }) => target));
}

/**
 * Calls back whenever an element has a size: once it is shown, shown again, or resized; with true unless it was in
 * view before.
 */
export function whenSeen(el: Element, seen: Seen): () => void {
  observer ??= new ResizeObserver(observed);
  const callbacks = watched.get(el) ?? new Map<Seen, boolean>();
  callbacks.set(seen, false);
  watched.set(el, callbacks);
  observer.observe(el);
  return () => {
    callbacks.delete(seen);
    if (callbacks.size) return;
    watched.delete(el);
    observer!.unobserve(el);
  };
}

/** For what comes back into view so soon that nobody has noticed that it was gone: whoever waited for it is called. */
export function seeAgain(el: Element) {
  for (const [each, callbacks] of watched) {
    if (!el.contains(each)) continue;
    for (const seen of callbacks.keys()) callbacks.set(seen, false);
    observer!.unobserve(each);
    observer!.observe(each);
  }
}
