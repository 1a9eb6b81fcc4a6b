export type Direction = 'left' | 'right' | 'up' | 'down';

const away: Record<Direction, string> = { left: '100%', right: '100%', up: '0 100%', down: '0 100%' };

/** Whether the page that moves comes, over the one below it. */
export const isComing = (direction: Direction) => direction === 'left' || direction === 'up';

/** How long a movement takes, in milliseconds; 0 where nothing should move. The built style sheet writes seconds. */
export function timeOf(name: '--time-in' | '--time-out' | '--time-fold'): number {
  const written = getComputedStyle(document.documentElement).getPropertyValue(name);
  const time = Number.parseFloat(written) || 0;
  return written.endsWith('ms') ? time : time * 1000;
}

/** Keeps a page where it is seen now while a bar above it comes or goes; to be called once that has happened. */
export function keepPlace(page: HTMLElement, signal: AbortSignal): () => void {
  const { top } = page.getBoundingClientRect();
  return () => {
    const moved = page.getBoundingClientRect().top - top;
    if (!moved || signal.aborted) return;
    page.style.marginBlockStart = `${-moved}px`;
    signal.addEventListener('abort', () => (page.style.marginBlockStart = ''));
  };
}

/**
 * Moves a page over the one below it (left, up), or the upper one away (right, down). The page is drawn
 * before it moves, when `drawn` is called; aborting puts it where it was going, and ends this at once.
 */
export async function slide(
  upper: HTMLElement,
  direction: Direction,
  signal?: AbortSignal,
  drawn?: () => void,
): Promise<void> {
  const isIn = isComing(direction);
  const duration = timeOf(isIn ? '--time-in' : '--time-out');
  if (!duration || !upper.isConnected || document.hidden) return;
  const way = [away[direction], 'none'];
  const animation = upper.animate(
    { translate: isIn ? way : way.reverse() },
    { duration, easing: isIn ? 'ease-out' : 'ease-in', fill: 'both' },
  );
  animation.pause();
  await new Promise<unknown>((next) => {
    requestAnimationFrame(next);
    signal?.addEventListener('abort', () => next(animation.cancel()));
  });
  drawn?.();
  // After it was cancelled, it would never finish.
  if (signal?.aborted) return;
  animation.play();
  await animation.finished.catch(() => {});
  animation.cancel();
}
