/** Settles when nothing else is to be done, for what nobody waits for; after two seconds in any case. */
export const whenIdle = () =>
  new Promise<void>((idle) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => idle(), { timeout: 2000 });
    else setTimeout(idle, 200);
  });
