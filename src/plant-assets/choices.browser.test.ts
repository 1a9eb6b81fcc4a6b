/*
 * Checks in a real browser what a site offers for filtering, sorting and looking up its records.
 * The list tests put the filter and sort models on a chained store over a site's records; the
 * place fields get the site itself, and the template field asks a faked server. Steps within a
 * test build on the filters and record changes that earlier steps left behind, so their order
 * matters.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../data/request/testing';
import { session } from '../data/session/current';
import { ChainedStore } from '../data/store';
import { create, type Component, type Kind } from '../foundation/component';
import { mount } from '../foundation/testing/mount';
import { filterOf, sortOf } from './choices';
import { PlaceFastFind } from './place-fast-find';
import { PlantSite } from './plant-site';
import { Asset } from './records/asset';
import type { PlantRecord } from './records/fields';
import { Machine } from './records/machine';
import { MachineComponent } from './records/machine-component';
import { Site } from './records/site';
import { TemplateFastFind } from './templates/template-fast-find';

/**
 * Two machines, 7 Winder and 8 Calender, and three assets: 0 and 2 stand at machine 7, 1 at
 * machine 8. Each call builds a fresh site, so a test can change records without touching another.
 */
function mill() {
  const site = new PlantSite('1');
  site.add('sites', [
    new Site({ SITE_ID: '1', MACHINE_MTNC_FLG: 'Y', DEPARTMENT_MTNC_FLG: 'N', MACHINE_REF: 'Press' }),
  ]);
  site.add(
    'machines',
    ['Winder', 'Calender'].map(
      (MACHINE_DESCR, index) => new Machine({ MACHINE_ID: String(7 + index), MACHINE_DESCR }),
    ),
  );
  site.add(
    'assets',
    ['7', '8', '7'].map(
      (MACHINE_ID, index) => new Asset({ ASSET_NO: String(index), ASSET_DESC: `Motor ${index}`, MACHINE_ID }),
    ),
  );
  return site;
}

test("a site's assets are filtered and sorted by what the site keeps, in its words", () => {
  const site = mill();
  const assets = new ChainedStore({ of: site.list('assets') });
  assets.setFilterModel(filterOf(site, 'assets'));
  assets.setSortModel(sortOf(site, 'assets'));
  const shown = () => assets.rows.map(({ ASSET_NO }) => ASSET_NO);
  expect(shown()).toEqual(['0', '1', '2']);
  assets.sortModel!.setAny({ sortOptions: { property: 'MACHINE_DESCR', direction: 'ASC' } });
  // Calender comes before Winder, so asset 1 leads; 0 and 2 tie on Winder and stay in number
  // order.
  expect(shown()).toEqual(['1', '0', '2']);
  assets.filterModel!.setAny({ MACHINE_ID: '7', ASSET_DESC: 'TOR 2' });
  expect(shown()).toEqual(['2']);
  expect(Object.keys(assets.filterModel!.kind.table)).not.toContain('DEPARTMENT_ID');
  assets.add([new Asset({ ASSET_NO: '45', CUST_ASSET_NO: 'E12' }), new Asset({ ASSET_NO: 'not-sent-e12' })]);
  // The text is looked for in the customer's number and in the server's, each by itself: E1245
  // would match only if the two were joined. The number not-sent-e12 isn't found by e12 although
  // it contains it.
  for (const [typed, found] of Object.entries({ e12: ['45'], '45': ['45'], E1245: [] })) {
    assets.filterModel!.setAny({ MACHINE_ID: '', ASSET_DESC: '', ASSET_NO: typed });
    expect(shown()).toEqual(found);
  }
  // An asset with two supplier numbers is found by either, but only by the whole number: 300 is
  // merely the start of 30028.
  site.find('assets', '1')!.set({ AL_SUP_LOC_NO: '30028', SUP_LOC_NO: '41' });
  for (const [supplier, found] of Object.entries({ '30028': ['1'], '41': ['1'], '300': [] })) {
    assets.filterModel!.setAny({ ASSET_NO: '', SUP_LOC_NO: supplier });
    expect(shown()).toEqual(found);
  }
  // The supplier filter is emptied first, since the 300 left by the loop would give an empty list
  // by itself. Asset 2 then matches again until it is marked as deleted.
  assets.filterModel!.setAny({ MACHINE_ID: '7', ASSET_DESC: 'TOR 2', SUP_LOC_NO: '' });
  site.find('assets', '2')!.set({ DELETED: true });
  expect(shown()).toEqual([]);
});

test('what rows show is what their filter finds, and by what they are sorted', () => {
  const site = mill();
  // Machine 7 now shows 9, while machine 8 has no number of its own and shows 8, so 8 sorts first;
  // the server's numbers would give 7, 8.
  site.find('machines', '7')!.set({ CUST_MACHINE_ID: '9' });
  // The item number belongs to the asset, not to component 31 that is linked to it, and is found
  // without its leading zeros. The asset of component 32 has none, so 32 sorts first.
  site.find('assets', '1')!.set({ ITEM_NO: '00106735' });
  site.add('machineComponents', [
    new MachineComponent({ COMPONENT_SEQ_NO: '31', ASSET_NO: '1' }),
    new MachineComponent({ COMPONENT_SEQ_NO: '32', ASSET_NO: '2' }),
  ]);
  const cases = [
    ['machines', 'CUST_MACHINE_ID', 'Press ID', '8', ['8'], ['8', '7']],
    ['machineComponents', 'COMPONENT_ITEM_NO', 'Linked Item Number', '106735', ['31'], ['32', '31']],
  ] as const;
  for (const [kind, field, label, typed, found, inOrder] of cases) {
    const records = new ChainedStore<PlantRecord>({ of: site.list(kind) as never });
    records.setFilterModel(filterOf(site, kind));
    records.setSortModel(sortOf(site, kind));
    const shown = () => records.rows.map(({ id }) => id);
    const { fields } = records.sortModel!.kind.table.sortOptions!.inputConfig!.given as {
      fields: readonly { text: string; value: string }[];
    };
    const property = fields.find(({ text }) => text === label)!.value;
    records.sortModel!.setAny({ sortOptions: { property, direction: 'ASC' } });
    expect(shown()).toEqual(inOrder);
    records.filterModel!.setAny({ [field]: typed });
    expect(shown()).toEqual(found);
  }
});

test('suppliers are offered only where the server can be asked', async () => {
  const { kind, given } = filterOf(mill(), 'assets')!.table.SUP_LOC_NO!.inputConfig!;
  const field = create(kind as Kind<Component>, given);
  // Offline comes first, so the second round shows that an existing field reappears with the
  // connection.
  for (const isOnline of [false, true]) {
    session.isOnline = isOnline;
    await expect.poll(() => field.getHidden()).toBe(!isOnline);
  }
  field.end();
});

test('a place is found among those of the site', () => {
  const field = create(PlaceFastFind, { site: mill(), kind: 'machines', value: '8' });
  document.body.append(field.el);
  expect(field.el.querySelector('input')!.value).toBe('8 - Calender');
  field.end();
});

test("a machine is found by the plant's own number, not by the server's number of another one", async () => {
  const site = mill();
  site.find('machines', '8')!.set({ CUST_MACHINE_ID: 'P2' });
  site.add('machines', [new Machine({ MACHINE_ID: '9', CUST_MACHINE_ID: '8', MACHINE_DESCR: 'Slitter' })]);
  const field = mount(PlaceFastFind, { site, kind: 'machines' });
  for (const key of ['Tab', 'Enter']) {
    await userEvent.fill(page.getByRole('combobox'), '8');
    await userEvent.keyboard(`{${key}}`);
    await expect.element(page.getByRole('combobox')).toHaveValue('8 - Slitter');
    // Emptied so that Enter has to find the machine anew and doesn't merely keep what Tab chose.
    field.setValue(null);
  }
});

test('what was chosen around a place narrows the choice', async () => {
  const site = mill();
  const field = create(PlaceFastFind, { site, kind: 'assets', within: { MACHINE_ID: '7' } });
  const offered = () => field.getStore()!.rows.map(({ id }) => id);
  expect([field.getPlaceholder(), offered()]).toEqual(['Select Asset', ['0', '2']]);
  site.find('assets', '2')!.set({ DELETED: true });
  expect(offered()).toEqual(['0']);
  // An empty machine lifts the limit, which brings back asset 1 but not the deleted 2.
  field.setWithin({ MACHINE_ID: '' });
  await expect.poll(offered).toEqual(['0', '1']);
  field.setKind('machines');
  await expect.poll(() => field.getPlaceholder()).toBe('Select Press');
  field.end();
});

test('a template that was looked for in vain hides no others', async () => {
  fakeSession();
  // Without a query the server sends Gearbox; with one it sends nothing unless the type is T. The
  // same text can thus fail under one type and succeed under another.
  const { sent } = fakeServer(({ fields }) => ({
    success: true,
    rows: fields.query && fields.TEMPLATE_TYPE !== 'T' ? [] : [{ TEMPLATE_ID: '1', NAME: 'Gearbox' }],
  }));
  const field = mount(TemplateFastFind, { queryDelay: 0 });
  await expect.poll(() => field.getStore()!.count).toBe(1);
  await userEvent.fill(page.getByRole('combobox'), 'pump');
  // While the answer is awaited, the text stays.
  await expect.poll(() => [field.getStore()!.isAwaited, field.getStore()!.count]).toEqual([false, 0]);
  field.collapse();
  // It may be of another type.
  field.setTemplateType('I');
  await expect.element(page.getByRole('combobox')).toHaveValue('pump');
  await expect.poll(() => sent.at(-1)!.fields).toMatchObject({ TEMPLATE_TYPE: 'I', query: 'pump' });
  const offered = page.getByRole('option', { name: 'Gearbox' });
  await userEvent.clear(page.getByRole('combobox'));
  await expect.element(offered).toBeVisible();
  await userEvent.fill(page.getByRole('combobox'), 'fan');
  await expect.element(offered).not.toBeInTheDocument();
  await userEvent.click(page.getByRole('button', { name: 'Clear' }));
  await expect.element(offered).toBeVisible();
  await userEvent.fill(page.getByRole('combobox'), 'gearbox');
  await expect.element(offered).not.toBeInTheDocument();
  field.collapse();
  field.setTemplateType('T');
  await expect.poll(() => field.getValue()).toBe('1');
});
