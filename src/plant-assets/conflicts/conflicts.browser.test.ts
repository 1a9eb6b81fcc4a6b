/*
 * Plays the resolving of conflicts through the tray and its notices in a browser, by tapping the
 * buttons a person would. Before each test a site with four open conflicts is set up and resolving
 * begins; tests that need other conflicts first leave that tray, empty the list and start again.
 * Results are read from the records and from the conflicts that remain open.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { showNoticesWith } from '../../data/request/notice';
import { screenNotice } from '../../data/request/screen-notice';
import { PlantSite } from '../plant-site';
import { Asset } from '../records/asset';
import { AssetAttribute } from '../records/asset-attribute';
import { Attachment } from '../records/attachment';
import { Department } from '../records/department';
import { Machine } from '../records/machine';
import { Notebook } from '../records/notebook';
import { Site } from '../records/site';
import { resolveConflicts } from './resolve-conflicts';

let site: PlantSite;
let machine: Machine;
/**
 * Settles when the resolving has ended, so tests await it before they look at the outcome.
 */
let closed: Promise<void>;

/** Of the same machine: two of its fields and its notebook. */
beforeEach(() => {
  showNoticesWith(screenNotice);
  site = new PlantSite('1');
  machine = new Machine({ MACHINE_ID: '7', MACHINE_DESCR: 'Ours', MODEL_NO: 'A' });
  const notebook = new Notebook({ NOTEBOOK_NO: '7', NOTEBOOK_TYPE: 'MN', NOTEBOOK_TEXT: 'Runs hot' });
  site.add('sites', [
    new Site({ SITE_ID: '1', SITE_NAME: 'Mill', MACHINE_REF: 'Press', DEPARTMENT_REF: 'Area' }),
  ]);
  site.add('machines', [machine]);
  site.add('notebooks', [notebook]);
  const ask = (name: string, theirs: string) =>
    site.openConflict(machine, name, { CLIENT_VALUE: machine.get(name), SERVER_VALUE: theirs });
  ask('MACHINE_DESCR', 'Theirs');
  // An empty value from the server counts like any other and must be able to clear the field.
  ask('MODEL_NO', '');
  // Without this record the question about DEPARTMENT_ID would show the bare 4 and not Annex.
  site.add('departments', [new Department({ DEPARTMENT_ID: '4', DEPARTMENT_DESCR: 'Annex' })]);
  ask('DEPARTMENT_ID', '4');
  site.openConflict(notebook, 'NOTEBOOK_TEXT', { CLIENT_VALUE: 'Runs hot', SERVER_VALUE: 'Mended' });
  // Of a record that is gone nothing is asked.
  site.conflicts.add({ RECORD_TYPE: 'TQ.qel.model.Machine', RECORD_ID: '8', FIELD_NAME: 'MODEL_NO' });
  // Not awaited here, since it ends only when the tray is done with, which takes the taps of the
  // test.
  closed = resolveConflicts(site);
});

const tray = () => page.getByRole('dialog');
/** On the page on top: the one before may still be leaving. */
const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click();

test.each([
  ['Use All Server Changes', ['Theirs', '']],
  ['Use All Local Changes', ['Ours', 'A']],
])('%s settles every field at once', async (button, values) => {
  await expect.element(tray()).toHaveTextContent('1 - Mill');
  // Two texts, the department and the notebook make four; the conflict of the missing machine 8
  // isn't counted.
  await expect.element(tray()).toHaveTextContent('Unresolved Conflicts 4');
  await tap(button);
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('All Conflicts Resolved');
  await tap('OK');
  await closed;
  expect([machine.MACHINE_DESCR, machine.MODEL_NO]).toEqual(values);
  expect(site.openConflicts).toEqual([]);
});

test('each field is asked about, and who leaves early is warned; the rest stays open', async () => {
  await tap('Resolve Conflicts Individually');
  await expect.element(tray()).toHaveTextContent('Press 7 - Ours Conflicted Field Press Description');
  await tap('Use Server Value');
  await expect.element(tray()).toHaveTextContent('Model Number');
  await tap('Use Local Value');
  await expect.element(tray()).toHaveTextContent(/Conflicted Field Area .*From Server .*Annex/);
  await tap('Use Server Value');
  // The first answer has already changed the machine, so its notebook now goes by the name Theirs.
  await expect.element(tray()).toHaveTextContent('Notebook 7 - Theirs Conflicted Field Notebook Text');
  await tap('Close');
  await tap('No');
  await expect.element(tray()).toHaveTextContent('Mended');
  await tap('Close');
  await tap('Yes');
  await closed;
  expect([machine.MACHINE_DESCR, machine.MODEL_NO]).toEqual(['Theirs', 'A']);
  expect(site.openConflicts.map(({ FIELD_NAME }) => FIELD_NAME)).toEqual(['NOTEBOOK_TEXT']);
});

test('an attribute is asked about with its asset: others have the same one', async () => {
  // The tray from the setup is closed and its conflicts are dropped, so that the attribute alone
  // is asked about.
  await tap('Close');
  await tap('Yes');
  await closed;
  site.conflicts.remove(site.conflicts.allRows);
  site.add('assets', [new Asset({ ASSET_NO: '6', ASSET_DESC: 'Motor' })]);
  const power = new AssetAttribute({ ASSET_NO: '6', ATTRIBUTE_ID: 'HP', ATTRIBUTE_VALUE: '5' });
  site.add('assetAttributes', [power]);
  site.openConflict(power, 'ATTRIBUTE_VALUE', { CLIENT_VALUE: '5', SERVER_VALUE: '7' });
  closed = resolveConflicts(site);
  await tap('Resolve Conflicts Individually');
  await expect.element(tray()).toHaveTextContent(/Asset 6 - Motor Asset Attribute HP/);
  // This was the last open conflict, so the notice of success follows at once and OK dismisses it.
  await tap('Use Local Value');
  await tap('OK');
  await closed;
});

test.each([
  ['ours', 'theirs'],
  ['theirs', 'ours'],
])(
  'nobody decides between the paths of two pictures: %s counts before %s where it is newer',
  async (...names) => {
    await tap('Close');
    await tap('Yes');
    await closed;
    site.conflicts.remove(site.conflicts.allRows);
    // The index is subtracted from the day, so the first name gets the newer picture, and the two
    // runs swap which side that is.
    const pictures = names.map((FILE_NAME, at) => {
      const CREATION_TMSTMP = `2026-05-${20 - at} 10:00:00.000000`;
      return new Attachment({
        ENTITY: 'machlogo',
        CTL_NO: '7',
        USER_FILE: FILE_NAME,
        FILE_NAME,
        CREATION_TMSTMP,
      });
    });
    site.add('attachments', pictures);
    site.openConflict(machine, 'MACHINE_FILE_NAME', { CLIENT_VALUE: 'ours', SERVER_VALUE: 'theirs' });
    // No tap follows: an open tray would keep this waiting, so its end shows that nobody was
    // asked.
    await resolveConflicts(site);
    expect([machine.MACHINE_FILE_NAME, site.openConflicts]).toEqual([names[0], []]);
  },
);
