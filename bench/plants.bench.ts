/*
 * Measures what syncing a plant site costs beyond writing its rows. Both ways store the same 5000
 * assets and their attributes in the same two local tables: one hands the read records straight to
 * the table sources, the other merges the reply into a loaded site and stores that. The tables are
 * emptied before each timed step, and the medians of all rounds are divided to give the figure
 * that has a limit.
 */
import { LocalTableSource } from '../src/data/local/local-table-source';
import { sqlite } from '../src/data/local/sqlite';
import { useDevice } from '../src/device/device';
import { simulatedDevice } from '../src/device/simulated/simulated-device';
import { PlantSite } from '../src/plant-assets/plant-site';
import { Asset } from '../src/plant-assets/records/asset';
import { AssetAttribute } from '../src/plant-assets/records/asset-attribute';
import { merge } from '../src/plant-assets/sync/merge';
import { median, type Figure } from './bench';

/**
 * The name of the first figure spells this number out, so the two have to change together.
 */
const count = 5000;
const rounds = 7;
const attributeIds = ['HP', 'RPM', 'VOLT', 'FRAME'];

/** As the server answers to a site that was never here. */
const assets = Array.from({ length: count }, (_, index) => ({
  ASSET_NO: String(10_000 + index),
  SITE_ID: '1',
  DELETED: 'N',
  DEPARTMENT_ID: '12',
  PROD_LINE_ID: '0',
  MACHINE_ID: String(100 + (index % 90)),
  ASSET_DESC: `Electric motor ${index}`,
  ASSET_GRP_CD: 'ELM',
  ASSET_TYPE_CD: 'CO',
  ASSET_STATUS_CD: 'A',
  LOC_STATUS_CD: 'IS',
  SERIAL_NO: `SN-${index}`,
  AP_TQ_LOC: 'TX13',
  CUST_NO: '10000100',
  ACQ_PRICE: index,
  ACQUIRE_DATE: '2021-03-05',
  WARR_END_DT: '1900-01-01',
  CREATION_TMSTMP: '2021-03-05 13:45:12.123456',
}));
/**
 * Four attributes for each asset make 20,000 rows, so a round writes 25,000 in all.
 */
const assetAttributes = assets.flatMap(({ ASSET_NO }, index) =>
  attributeIds.map((ATTRIBUTE_ID) => ({
    ASSET_NO,
    ATTRIBUTE_ID,
    ATTRIBUTE_NAME: 'Horsepower',
    ATTRIBUTE_VALUE: String(index),
    DELETED: 'N',
  })),
);

/**
 * The order counts: `sources` keeps it, and `alone` finds the rows of each model by its position
 * here.
 */
const tables = { QEL_ASSETS: Asset, QEL_ASSET_ATTRIBUTES: AssetAttribute } as const;

async function clear() {
  for (const table of Object.keys(tables)) await sqlite.query(`DELETE FROM ${table}`);
}

const sources = Object.entries(tables).map(([table, model]) => new LocalTableSource(model, table));

async function alone() {
  const rows = [assets, assetAttributes];
  for (const [index, model] of [Asset, AssetAttribute].entries()) {
    const created = rows[index]!.map((row) => (model as typeof Asset).read(row));
    await sources[index]!.save({ created, updated: [], removed: [] });
  }
}

/**
 * Loads the site outside the clock and hands back the step to be timed. The tables have to be
 * empty by then, or the site would start with the rows of the round before.
 */
async function pulled() {
  const site = new PlantSite('1');
  await site.load();
  return async () => {
    merge(site, { assets, assetAttributes });
    await site.store();
  };
}

async function time(step: () => Promise<unknown>) {
  const start = performance.now();
  await step();
  return performance.now() - start;
}

export async function run(): Promise<Figure[]> {
  const end = useDevice(simulatedDevice());
  await (
    await pulled()
  )();
  const times = { alone: [] as number[], pulled: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    await clear();
    times.alone.push(await time(alone));
    await clear();
    times.pulled.push(await time(await pulled()));
  }
  end();
  const [floor, whole] = [median(times.alone), median(times.pulled)];
  return [
    { name: 'a first pull of 5000 assets, times storing their rows alone', value: whole / floor, limit: 3 },
    { name: 'storing their rows alone', value: floor, unit: ' ms' },
  ];
}
