/** How the simulated device answers; the first choice of each is the usual one. */
export const choices = {
  platform: ['Android', 'iOS'],
  network: ['online', 'offline'],
  database: ['accept', 'refuse'],
  fingerprint: ['accept', 'cancel', 'refuse', 'not enrolled', 'missing'],
  scanner: ['accept', 'cancel', 'refuse', 'missing'],
  camera: ['accept', 'cancel', 'refuse', 'unavailable', 'silent'],
  position: ['accept', 'refuse', 'unavailable'],
  calendar: ['accept', 'refuse', 'missing'],
  files: ['accept', 'refuse', 'missing'],
  maps: ['installed', 'missing'],
} as const;

type Choices = { -readonly [Ability in keyof typeof choices]: (typeof choices)[Ability][number] };

export interface Answers extends Choices {
  /** What the scanner reads. */
  code: string;
}

export const usualAnswers: Readonly<Answers> = {
  ...(Object.fromEntries(
    Object.entries(choices).map(([name, [usual]]) => [name, usual]),
  ) as unknown as Choices),
  code: '012345678905',
};

/** Reads answers out of a query such as "network=offline"; what isn't one of the choices is left out. */
export function answersFrom(query: URLSearchParams): Partial<Answers> {
  const isChoice = ([name, value]: [string, string]) =>
    name === 'code' || (choices as Record<string, readonly string[]>)[name]?.includes(value);
  return Object.fromEntries([...query].filter(isChoice));
}
