/*
 * Checks the rules by which an asset or machine keeps or loses its places. The first tests change
 * the status of an asset, once or several times in a row, and look at which place fields are
 * emptied or come back. The later ones choose a department, line or store in a small plant and
 * look at what is dropped because it stands elsewhere. Both start mostly from an asset that has
 * every place field filled, so that a field emptied by mistake shows up as much as one that was
 * kept.
 */
import { expect, test } from 'vitest';
import type { KindName } from '../kinds';
import { PlantSite } from '../plant-site';
import { Asset } from '../records/asset';
import { Machine } from '../records/machine';
import { ProductionLine } from '../records/production-line';
import { Storeroom } from '../records/storeroom';
import { Department } from '../records/department';
import { changeStatus, choosePlace } from './moves';

const away = { AL_SUP_LOC_NO: 'S1', AL_TQ_LOC: 'TX13', TQ_STOREROOM_NO: '9' };
/**
 * More than one status could use at a time: the fields that a change should not touch have values
 * too, and the tests can see that they stay.
 */
const everywhere = { DEPARTMENT_ID: '1', PROD_LINE_ID: '11', MACHINE_ID: '111', STORE_ID: '19', ...away };

// What goes is what the old status used and the new one doesn't. From 'IS' to 'II' the department
// stays, as both use it, while line and machine go. 'OR' and 'SI' share one list, so nothing goes
// between them. On the way to anything but 'IS', line and machine go too, unless both statuses
// share a list.
test.each([
  { from: 'CI', to: 'IS', gone: ['STORE_ID'] },
  // The machine is that to which it was assigned from the store.
  { from: 'II', to: 'OR', gone: ['DEPARTMENT_ID', 'STORE_ID', 'PROD_LINE_ID', 'MACHINE_ID'] },
  { from: 'IS', to: 'II', gone: ['PROD_LINE_ID', 'MACHINE_ID'] },
  { from: 'IS', to: 'SI', gone: ['DEPARTMENT_ID', 'PROD_LINE_ID', 'MACHINE_ID'] },
  { from: 'OR', to: 'IS', gone: Object.keys(away) },
  { from: 'OR', to: 'II', gone: [...Object.keys(away), 'PROD_LINE_ID', 'MACHINE_ID'] },
  { from: 'OR', to: 'SI', gone: [] },
  { from: '', to: 'IS', gone: [] },
])('an asset that goes from "$from" to "$to" leaves the places that it had there', ({ from, to, gone }) => {
  const asset = new Asset({ ...everywhere, LOC_STATUS_CD: from });
  changeStatus(asset, to);
  // Emptied fields hold an empty string, not null, so the expected values are built the same way.
  const emptied = Object.fromEntries(gone.map((name) => [name, '']));
  expect(asset).toMatchObject({ ...everywhere, ...emptied, LOC_STATUS_CD: to });
});

// Places are remembered by list of fields and not by status: an asset that leaves 'II' finds its
// store again under 'CI'. In the first case the department is empty by the time 'IS' returns,
// which doesn't count as another department, so '1', '11' and '111' come back.
test.each([
  { passed: ['IS', 'OR', 'II', 'IS'], kept: ['DEPARTMENT_ID', 'PROD_LINE_ID', 'MACHINE_ID'] },
  { passed: ['CI', 'IS', 'II'], kept: ['DEPARTMENT_ID', 'STORE_ID'] },
  { passed: ['II', 'OR', 'CI'], kept: ['DEPARTMENT_ID', 'PROD_LINE_ID', 'MACHINE_ID', 'STORE_ID'] },
  { passed: ['OR', 'II', 'IS', 'SI'], kept: Object.keys(away) },
])('an asset is where it was once its status is mended: $passed', ({ passed: [from, ...others], kept }) => {
  const asset = new Asset({ ...everywhere, LOC_STATUS_CD: from });
  // The same object has to pass through all changes, since the former places are remembered for
  // that object.
  for (const status of others) changeStatus(asset, status);
  expect(asset).toMatchObject(
    Object.fromEntries(Object.entries(everywhere).filter(([name]) => kept.includes(name))),
  );
});

test('an asset that was given to another department meanwhile doesn’t come back to its machine', () => {
  const asset = new Asset({ ...everywhere, LOC_STATUS_CD: 'IS' });
  changeStatus(asset, 'II');
  // The remembered department is '1', the present one '2'. That difference keeps all remembered
  // values out, so line and machine stay empty.
  asset.DEPARTMENT_ID = '2';
  changeStatus(asset, 'IS');
  expect(asset).toMatchObject({ DEPARTMENT_ID: '2', PROD_LINE_ID: '', MACHINE_ID: '' });
});

/** Two departments: the first with two lines, a machine in each, and a store. */
function plant() {
  // Built anew for each test, because some of them change its records.
  const site = new PlantSite('4');
  const add = (name: KindName, ...records: Parameters<PlantSite['add']>[1]) => site.add(name, records);
  add(
    'departments',
    ...['1', '2'].map((id) => new Department({ DEPARTMENT_ID: id, DEPARTMENT_DESCR: `Dept ${id}` })),
  );
  const line = (PROD_LINE_ID: string, DEPARTMENT_ID: string) =>
    new ProductionLine({ PROD_LINE_ID, DEPARTMENT_ID, PROD_LINE_DESCR: `Line ${PROD_LINE_ID}` });
  add('productionLines', line('11', '1'), line('12', '1'), line('21', '2'));
  add('machines', new Machine({ MACHINE_ID: '111', PROD_LINE_ID: '11', DEPARTMENT_ID: '1' }));
  add('storerooms', new Storeroom({ STORE_ID: '19', DEPARTMENT_ID: '1' }));
  return site;
}

// The chosen field is compared with the same field of each narrower place. Line '12' drops machine
// '111', which names line '11'; line '11' keeps it. For 'II' the store comes before line and
// machine, so store '18' drops both, as neither names it. An empty choice returns before anything
// is compared.
test.each([
  { status: 'IS', chosen: ['DEPARTMENT_ID', '2'], gone: ['PROD_LINE_ID', 'MACHINE_ID'] },
  // Its machines may still name one that somebody has deleted.
  { status: 'IS', chosen: ['DEPARTMENT_ID', '3'], gone: ['PROD_LINE_ID', 'MACHINE_ID'] },
  { status: 'IS', chosen: ['DEPARTMENT_ID', ''], gone: [] },
  { status: 'IS', chosen: ['PROD_LINE_ID', '12'], gone: ['MACHINE_ID'] },
  { status: 'IS', chosen: ['PROD_LINE_ID', '11'], gone: [] },
  { status: 'II', chosen: ['DEPARTMENT_ID', '2'], gone: ['STORE_ID', 'PROD_LINE_ID', 'MACHINE_ID'] },
  { status: 'II', chosen: ['STORE_ID', '18'], gone: ['PROD_LINE_ID', 'MACHINE_ID'] },
])('with $chosen an asset of status $status leaves what stands elsewhere', ({ status, chosen, gone }) => {
  const asset = new Asset({ ...everywhere, LOC_STATUS_CD: status });
  const [field, id] = chosen as [string, string];
  choosePlace(plant(), asset, field, id);
  const emptied = Object.fromEntries(gone.map((name) => [name, '']));
  expect(asset).toMatchObject({ ...everywhere, [field]: id, ...emptied });
});

test('an asset stays at its machine when the line of that is chosen, which names no department', () => {
  const site = plant();
  // Only the line is compared here: machine '111' names line '11', so it stays, although its
  // department '1' is not that of the line.
  site.find('productionLines', '11')!.DEPARTMENT_ID = '';
  const asset = new Asset({ MACHINE_ID: '111', LOC_STATUS_CD: 'IS' });
  choosePlace(site, asset, 'PROD_LINE_ID', '11');
  expect(asset).toMatchObject({ PROD_LINE_ID: '11', MACHINE_ID: '111' });
});

test('an asset leaves a machine in another department also where the server has numbered that since', () => {
  const site = plant();
  const asset = new Asset({ ...everywhere, LOC_STATUS_CD: 'IS' });
  // The asset still says '111'. choosePlace first asks the site for the present number; a search
  // for the old one would find no machine, and the asset would keep it.
  site.find('machines', '111')!.MACHINE_ID = '10510';
  choosePlace(site, asset, 'DEPARTMENT_ID', '2');
  expect(asset).toMatchObject({ DEPARTMENT_ID: '2', MACHINE_ID: '' });
});

test('a machine also keeps the names of its department and line', () => {
  const site = plant();
  const machine = new Machine({ MACHINE_ID: '5' });
  choosePlace(site, machine, 'DEPARTMENT_ID', '1');
  choosePlace(site, machine, 'PROD_LINE_ID', '12');
  expect(machine).toMatchObject({ DEPARTMENT_DESCR: 'Dept 1', PROD_LINE_DESCR: 'Line 12' });
  // Line '12' belongs to department '1', so it goes, and its description has to go with it.
  choosePlace(site, machine, 'DEPARTMENT_ID', '2');
  expect(machine).toMatchObject({ DEPARTMENT_DESCR: 'Dept 2', PROD_LINE_ID: '', PROD_LINE_DESCR: '' });
});
