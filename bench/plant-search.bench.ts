import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import '../src/foundation/list/list.css';
import { PlantList } from '../src/plant-assets/lists/plant-list';
import { PlantSite } from '../src/plant-assets/plant-site';
import { Asset } from '../src/plant-assets/records/asset';
import { Site } from '../src/plant-assets/records/site';
import { create } from '../src/foundation/component';
import { median, type Figure } from './bench';

const rounds = 60;
/** Most assets have the first one, few the last. */
const letters = 'egpx';
const nextFrame = () => new Promise<number>((done) => requestAnimationFrame(() => done(performance.now())));

const names = ['Electric motor', 'Gearbox', 'Centrifugal pump', 'Hydraulic unit', 'Bearing block'];

/** The list of a site's assets, as somebody sees it who is about to type. */
async function listOf(count: number) {
  const site = new PlantSite(String(count));
  site.add('sites', [new Site({ SITE_ID: site.id, SITE_NAME: 'Mill', ASSET_MGMT_FLG: 'Y' })]);
  const assets = Array.from(
    { length: count },
    (_, index) =>
      new Asset({
        ASSET_NO: String(10_000 + index),
        SITE_ID: site.id,
        CUST_ASSET_NO: `E${index}`,
        ASSET_DESC: `${names[index % names.length]} ${index}`,
        TAG_ID: String(index),
      }),
  );
  site.add('assets', assets);
  const list = create(PlantList, { kind: 'assets', place: site.site });
  list.el.style.cssText = 'height: 700px';
  document.body.append(list.el);
  await nextFrame();
  await nextFrame();
  return list;
}

/** Milliseconds of script until the rows that a letter leaves stand there: all of it runs at once. */
async function type(list: PlantList, letter: string) {
  const start = performance.now();
  list.getRowSearch()!.setValue(letter);
  const time = performance.now() - start;
  await nextFrame();
  return time;
}

export async function run(): Promise<Figure[]> {
  const lists = [await listOf(50), await listOf(5000)];
  /** The quickest time of each letter: a busy machine only adds to it. */
  const best: Record<string, number>[] = lists.map(() => ({}));
  for (let round = 0; round < rounds; round++)
    for (const letter of letters)
      for (const [index, list] of lists.entries()) {
        const time = await type(list, letter);
        best[index]![letter] = Math.min(time, best[index]![letter] ?? time);
        await type(list, '');
      }
  const [few, many] = best.map((times) => median(Object.values(times))) as [number, number];
  return [
    { name: 'a letter in the search among 5000 assets, times that among 50', value: many / few, limit: 2 },
    { name: 'among 50', value: few, unit: ' ms' },
  ];
}
