const watched = new Map<Element, Set<() => void>>();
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
  for (const { target, contentRect } of entries)
    if (contentRect.width || contentRect.height) for (const seen of watched.get(target) ?? []) seen();
  postpone(entries.map(({ target }) => target));
}

/** Calls back whenever an element has a size: once it is shown, shown again, or resized. */
export function whenSeen(el: Element, seen: () => void): () => void {
  observer ??= new ResizeObserver(observed);
  const callbacks = watched.get(el) ?? new Set();
  callbacks.add(seen);
  watched.set(el, callbacks);
  observer.observe(el);
  return () => {
    callbacks.delete(seen);
    if (callbacks.size) return;
    watched.delete(el);
    observer!.unobserve(el);
  };
}
