/*
 * Mounts the notebook page of machine 3 twice against a server whose answer the test holds back.
 * Each round first sees the text kept on the client, then lets the answer in. An untouched form
 * takes over the new text, while one with typed text keeps it.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { openSites } from '../open-sites';
import { Machine } from '../records/machine';
import { Notebook } from '../records/notebook';
import { Site } from '../records/site';
import { NotebookPage } from './notebook-page';

test('a note shows what the server has of it, unless somebody has begun to write', async () => {
  fakeSession();
  recordedNotices();
  const accessControl = { CM_SITE_PROFILE_UPD: 'Y' };
  session.setUserFacade({ sessionId: 'S', user: { accessControl } });
  let answer = () => {};
  fakeServer(async () => {
    // Each request puts its own resolver into `answer`, so the reply waits until the test calls
    // it.
    await new Promise<void>((resolve) => (answer = resolve));
    return { rows: [{ LINE_TEXT: 'Key at the gate', LAST_UPD_TMSTMP: '2026-01-02' }] };
  });
  const site = openSites.hold('1');
  site.add('sites', [new Site({ SITE_ID: '1', PRIMARY_TQ_LOC: 'TX13' })]);
  site.add('machines', [new Machine({ MACHINE_ID: '3' })]);
  const note = { NOTEBOOK_NO: '3', NOTEBOOK_TYPE: 'MN', TQ_LOC: 'TX13', NOTEBOOK_TEXT: 'Key at the desk' };
  const text = page.getByRole('textbox');
  for (const typed of ['', 'Ring twice']) {
    // The first round leaves the server's text in the list; the second has to begin with the desk
    // text again.
    site.list('notebooks').loadData([]);
    site.add('notebooks', [new Notebook({ ...note, PARENT_SITE_ID: '1' })]);
    const shown = mount(NotebookPage, { record: site.find('machines', '3') });
    await expect.element(text).toHaveValue('Key at the desk');
    if (typed) await userEvent.fill(text, typed);
    answer();
    // Without this wait the check of 'Ring twice' could pass before the answer has arrived.
    await expect.poll(() => site.list('notebooks').rows[0]!.NOTEBOOK_TEXT).toBe('Key at the gate');
    await expect.element(text).toHaveValue(typed || 'Key at the gate');
    shown.end();
  }
  openSites.release(site);
  session.setUserFacade(null);
});
