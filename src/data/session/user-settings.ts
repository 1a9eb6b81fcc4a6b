/** What the device knows of one person, also for later sessions. */
export interface Settings {
  readonly userId: string;
  /** Whether staff are told their location after signing in. */
  readonly locationPopup: boolean;
  /** The location where staff begin, for when no server tells. */
  readonly home?: string;
}

const key = 'user_settings';

function readAll(): Settings[] {
  try {
    const stored: unknown = JSON.parse(globalThis.localStorage?.getItem(key) ?? '[]');
    return Array.isArray(stored) ? stored : [];
  } catch {
    return [];
  }
}

export const userSettings = {
  find: (userId: string | null) => readAll().find((each) => each.userId === userId) ?? null,

  /** Gives a person who is new on this device their settings. */
  ensure(userId: string) {
    if (!userSettings.find(userId)) userSettings.write({ userId, locationPopup: true });
  },

  write(settings: Settings) {
    const others = readAll().filter(({ userId }) => userId !== settings.userId);
    try {
      globalThis.localStorage?.setItem(key, JSON.stringify([...others, settings]));
    } catch {
      // Without room the person is asked again the next time.
    }
  },
};
