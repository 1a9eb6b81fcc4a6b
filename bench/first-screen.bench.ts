import { median, type Figure, type Visit } from './bench';

const runs = 25;
const category = '.products-list-taxonomies .name';

/** What somebody waits for who opens the application for the first time, on a slow phone. */
export async function run(): Promise<Figure[]> {
  const [ours, peer]: [Visit[], Visit[]] = [[], []];
  for (let round = 0; round < runs; round++) {
    peer.push(await window.visit('bench/ionic', ['ion-item.hydrated > ion-label']));
    // The page shows them before the application has come, which then takes its place.
    ours.push(await window.visit('.', [category, `body:not(:has(#loading)) ${category}`]));
  }
  const medianOf = (visits: readonly Visit[], time: (visit: Visit) => number) => median(visits.map(time));
  const peers = medianOf(peer, ({ times }) => times[0]!);
  const [{ script, style }] = ours as [Visit];
  return [
    {
      name: "the guest's first screen, of its peer's time",
      value: medianOf(ours, ({ times }) => times[0]!) / peers,
      limit: 0.9,
    },
    {
      name: 'the application behind it',
      value: medianOf(ours, ({ times }) => times[1]!) / peers,
      limit: 2,
    },
    { name: 'its frame', value: medianOf(ours, ({ firstPaint }) => firstPaint) / peers },
    { name: 'script', value: script / 1024, unit: ' KB' },
    { name: 'style', value: style / 1024, unit: ' KB' },
    { name: 'peer: script', value: peer[0]!.script / 1024, unit: ' KB' },
    { name: 'peer: style', value: peer[0]!.style / 1024, unit: ' KB' },
  ];
}
