import { median, type Figure, type Visit } from './bench';

const runs = 9;
const medianOf = (visits: readonly Visit[], text = 0) => median(visits.map((each) => each.times[text]!));

/** What somebody waits for who opens the application for the first time, on a slow phone. */
export async function run(): Promise<Figure[]> {
  const [ours, peer]: [Visit[], Visit[]] = [[], []];
  for (let round = 0; round < runs; round++) {
    peer.push(await window.visit('bench/ionic', 'ion-item.hydrated > ion-label'));
    ours.push(await window.visit('.', '.products-list-taxonomies .name', '.tabbar .tab'));
  }
  const { script, style } = ours[0]!;
  return [
    { name: "the guest's first screen", value: medianOf(ours), limit: medianOf(peer), unit: ' ms' },
    { name: 'its frame', value: medianOf(ours, 1), unit: ' ms' },
    { name: 'script', value: script / 1024, unit: ' KB' },
    { name: 'style', value: style / 1024, unit: ' KB' },
    { name: 'peer: script', value: peer[0]!.script / 1024, unit: ' KB' },
    { name: 'peer: style', value: peer[0]!.style / 1024, unit: ' KB' },
  ];
}
