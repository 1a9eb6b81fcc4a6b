/**
 * The numbers of random trials, each of which is another way through what people can do: a dozen with each run of the
 * tests, or those that `TRIALS=100-400` names.
 */
export function trials(): readonly number[] {
  const chosen = Reflect.get(import.meta.env, 'TRIALS') as string;
  const [first = 1, last = 12] = chosen.split('-').filter(Boolean).map(Number);
  return Array.from({ length: last - first + 1 }, (_, at) => first + at);
}
