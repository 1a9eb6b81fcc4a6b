let firstAnswer: Promise<unknown> | null = null;

/** Waiting for what the first screen shows isn't idle time: nothing else competes with it. */
export function beginIdleAfter(answer: Promise<unknown> | null) {
  firstAnswer = answer;
}

/** Settles when nothing else is to be done, for what nobody waits for; after two seconds in any case. */
export async function whenIdle() {
  await firstAnswer;
  await new Promise<void>((idle) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => idle(), { timeout: 2000 });
    else setTimeout(idle, 200);
  });
}
