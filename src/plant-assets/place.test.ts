/*
 * Checks how places in a site are found, what stands in them, what new records take over from them
 * and how addresses name them. Each test builds its own small site with `mill`, so that deletions
 * and switched flags stay within it. Places are given as the ids of an address, which `placeNamed`
 * turns into a record.
 */
import { expect, test } from 'vitest';
import { addressOf, addressOfList, addressToCreate } from './addresses';
import type { KindName } from './kinds';
import { beginningIn, kindsIn, placeNamed, recordsIn } from './place';
import { PlantSite } from './plant-site';
import { Asset } from './records/asset';
import { Department } from './records/department';
import { Machine } from './records/machine';
import { ProductionLine } from './records/production-line';
import { Site } from './records/site';
import { Storeroom } from './records/storeroom';

const flags = ['DEPARTMENT', 'PROD_LINE', 'MACHINE', 'STORE'].map((each) => [`${each}_MTNC_FLG`, 'Y']);

/** Department 1 with line 2, machine 3 at that line, machine 4 in the department only, and store 5. */
function mill(id = '9') {
  const site = new PlantSite(id);
  site.add('sites', [new Site({ SITE_ID: id, ASSET_MGMT_FLG: 'Y', ...Object.fromEntries(flags) })]);
  site.add('departments', [new Department({ DEPARTMENT_ID: '1' })]);
  site.add('productionLines', [new ProductionLine({ PROD_LINE_ID: '2', DEPARTMENT_ID: '1' })]);
  site.add('machines', [
    new Machine({ MACHINE_ID: '3', PROD_LINE_ID: '2' }),
    new Machine({ MACHINE_ID: '4', DEPARTMENT_ID: '1' }),
  ]);
  site.add('storerooms', [Storeroom.read({ STORE_ID: '5', DEPARTMENT_ID: '1', PROD_LINE_ID: '2' })]);
  site.add('assets', [new Asset({ ASSET_NO: '6', MACHINE_ID: '3' }), new Asset({ ASSET_NO: '7' })]);
  return site;
}

test('the narrowest place that the site still has names a page, and what stands there', () => {
  const site = mill();
  const idAt = (ids: object) => placeNamed(site, { ...ids }).id;
  expect(idAt({ departmentId: '1', productionLineId: '2' })).toBe('2');
  // No machine 99 is held, so the search goes on to the wider department 1.
  expect(idAt({ machineId: '99', departmentId: '1' })).toBe('1');
  // `find` still returns a deleted record but `recordIn` doesn't, which leaves the site, '9'.
  site.find('productionLines', '2')!.set({ DELETED: true });
  expect(idAt({ productionLineId: '2' })).toBe('9');

  const numbersIn = (place: object, name: KindName) =>
    recordsIn(placeNamed(site, { ...place }), name).map(({ id }) => id);
  expect(numbersIn({ machineId: '3' }, 'assets')).toEqual(['6']);
  expect(numbersIn({ departmentId: '1' }, 'machines')).toEqual(['4']);
  expect(numbersIn({}, 'assets')).toEqual(['6', '7']);
  expect(kindsIn(placeNamed(site, { departmentId: '1' }))).not.toContain('departments');
  site.site.set({ MACHINE_MTNC_FLG: false });
  expect(kindsIn(site.site)).not.toContain('machines');
});

test.each([
  [
    'assets',
    { machineId: '3' },
    { MACHINE_ID: '3', PROD_LINE_ID: '2', DEPARTMENT_ID: '1', LOC_STATUS_CD: 'IS' },
  ],
  ['assets', { machineId: '4' }, { MACHINE_ID: '4', DEPARTMENT_ID: '1', LOC_STATUS_CD: 'IS' }],
  ['assets', { storeroomId: '5' }, { STORE_ID: '5', DEPARTMENT_ID: '1', LOC_STATUS_CD: 'II' }],
  ['assets', {}, {}],
  ['machines', { productionLineId: '2' }, { PROD_LINE_ID: '2', DEPARTMENT_ID: '1' }],
  ['machineComponents', { machineId: '3' }, { MACHINE_ID: '3' }],
] as const)('new %s in %o begin there', (kind, ids, values) => {
  expect(beginningIn(placeNamed(mill(), { ...ids }), kind)).toEqual(values);
});

test('addresses name the site, the record and the place through which somebody came', () => {
  // The space and the slash in this id must be escaped, or the slash would split the path.
  const site = mill('P 1/2');
  const machine = site.find('machines', '3')!;
  const root = 'qel/sites/P%201%2F2';
  expect(addressOf(site.site, 'notes')).toBe(`${root}/notes`);
  expect(addressOf(machine, '', site.find('departments', '1')!)).toBe(`${root}/machines/3?departmentId=1`);
  expect(addressOfList(machine, 'assets')).toBe(`${root}/assets?machineId=3`);
  expect(addressToCreate(site.site, 'productionLines')).toBe(`${root}/create/prodLine`);
});
