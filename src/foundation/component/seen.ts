type Seen = (isNew: boolean) => void;

/** Who wants to know, and whether the element is in view as far as they know. */
const watched = new Map<Element, Map<Seen, boolean>>();
let observer: ResizeObserver | null = null;

function observed(entries: readonly ResizeObserverEntry[]) {
  for (const { target, contentRect } of entries) {
    const callbacks = watched.get(target);
    const isShown = contentRect.width > 0 || contentRect.height > 0;
    for (const [seen, wasShown] of callbacks ?? []) {
      callbacks!.set(seen, isShown);
      if (isShown) seen(!wasShown);
    }
  }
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
