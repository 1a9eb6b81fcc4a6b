import { notice } from '../data/request/notice';
import { session } from '../data/session/current';
import { versionFile } from '../data/session/version';
import { since } from '../foundation/since';

const hour = 3_600_000;

/** The build to which this page belongs; none while developing. */
const own = document.querySelector<HTMLMetaElement>('meta[name="build"]')?.content;

let lastLook = Date.now();
/** The newest build of which the person has been told. */
let told = own;
/** Code that a newer build has replaced never comes: whoever goes on with this one would be asked again and again. */
export const isOutdated = () => told !== own;
/** The person has done something since they were last asked. */
let hasActed = true;

/** Whether a newer build has taken the place of this one; then the person has been asked whether to reload. */
async function look(isNeeded: boolean): Promise<boolean> {
  lastLook = Date.now();
  const { build } = await versionFile({ isFresh: true });
  if (!own || !build || build === own) return false;
  // Code that is wanted by itself is asked for again and again.
  if (build === told && !(isNeeded && hasActed)) return true;
  told = build;
  const isWanted = await notice.confirm({
    title: 'Application Update',
    message: 'This application has an update, reload?',
    isForAnybody: true,
  });
  if (isWanted) location.reload();
  hasActed = false;
  return true;
}

let looking: Promise<boolean> | null = null;

const missing = new WeakSet<Error>();

/** Whether this error says that code couldn't be had. */
export const isMissingCode = (error: unknown) => missing.has(error as Error);

/** Whether code that was just missing is gone for good, since a newer build has taken its place. */
export const isReplaced = async () => !!(await looking);

/** Asks whoever comes back to a page that has stood open to reload it, once for each newer build. */
export const lookAgain = () => void (session.isOnline && since(lastLook) >= hour && look(false));

/** Asks whoever needs code that is gone, each time. */
export function offerNewBuilds() {
  for (const each of ['click', 'popstate']) addEventListener(each, () => (hasActed = true), true);
  addEventListener('vite:preloadError', ({ payload }) => {
    missing.add(payload);
    looking ??= look(true).finally(() => (looking = null));
  });
}
