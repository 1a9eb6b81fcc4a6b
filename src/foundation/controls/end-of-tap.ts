/** Settles once a tap that is just being made has done what it was meant for: a message would swallow it. */
export async function endOfTap(): Promise<void> {
  const turn = () => new Promise<void>((resolve) => setTimeout(resolve));
  // A finger has left by the next turn, though what it touched stays active a little longer.
  const release = new Promise((resolve) =>
    addEventListener('mouseup', resolve, { once: true, capture: true }),
  );
  // Firefox takes the focus from a field before it tells that something else is pressed.
  await turn();
  if (!document.querySelector(':active')) return;
  await release;
  await turn();
}
