import { changes, type Subject } from '../data/changes';

/** What is changed in one tab of a browser is loaded again in the others, once somebody looks at them. */
export function shareChanges() {
  const channel = new BroadcastChannel('changes');
  const missed = new Set<Subject>();

  const take = () => {
    if (document.hidden || !missed.size) return;
    const heard = new Set(missed);
    missed.clear();
    changes.fire('told', heard, true);
  };
  changes.on('told', (_changes, subjects, isElsewhere) => {
    if (!isElsewhere) channel.postMessage([...subjects]);
  });
  channel.addEventListener('message', ({ data }: MessageEvent<readonly Subject[]>) => {
    for (const each of data) missed.add(each);
    take();
  });
  document.addEventListener('visibilitychange', take);
}
