const own = `page ${Math.random().toString(36).slice(2)}`;
let isKnown = false;

/** Names this page to the other tabs of the browser: they see by its lock for how long it is open. */
export function namedPage(): string {
  // Pages in the device's shell may have no locks, and there are no others then.
  if (!isKnown) navigator.locks?.request(own, () => new Promise(() => {})).catch(() => {});
  isKnown = true;
  return own;
}

/** The names of the other tabs that are open and have one. */
export async function otherPages(): Promise<ReadonlySet<string | undefined>> {
  const { held = [] } = (await navigator.locks?.query().catch(() => null)) ?? {};
  return new Set(held.map(({ name }) => name).filter((name) => name !== own));
}
