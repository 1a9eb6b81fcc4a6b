/** Waits until the browser has drawn so many times: what follows from one drawing is seen in the next. */
export async function frames(count: number) {
  for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame);
}
