/** Settles once a tap that is just being made has done what it was meant for: a message would swallow it. */
export async function endOfTap(): Promise<void> {
  const pause = (time = 0) => new Promise<void>((resolve) => setTimeout(resolve, time));
  let isReleased = false;
  addEventListener('mouseup', () => (isReleased = true), { once: true, capture: true });
  // Firefox takes the focus from a field before it tells that something else is pressed.
  await pause();
  // What was touched stays active a little longer than the finger, and nothing tells when that ends.
  while (!isReleased && document.querySelector(':active')) await pause(20);
  if (isReleased) await pause();
}
