/** Milliseconds from then until now, or back where the clock was ahead and has been put right. */
export const since = (then: number) => Math.abs(Date.now() - then);
