const watched = new Map<Element, Set<() => void>>();
let observer: ResizeObserver | null = null;

function observed(entries: readonly ResizeObserverEntry[]) {
  for (const { target, contentRect } of entries)
    if (contentRect.width || contentRect.height) for (const seen of watched.get(target) ?? []) seen();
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
