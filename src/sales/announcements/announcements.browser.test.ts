/*
 * Mounts the list in a browser against a faked session and server, and expects a marked-up title
 * to show as plain text: the tags go and "Q&amp;A" reads "Q&A".
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { AnnouncementsList } from './announcements';

test('a title in the list reads as whoever wrote it meant it', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [{ FEATURE_TYPE: 'NEWS', TITLE: '<b>Safety</b> Q&amp;A in Dallas' }] }));
  mount(AnnouncementsList, { height: 300 });
  await expect.element(page.getByText('Safety Q&A in Dallas', { exact: true })).toBeVisible();
});
