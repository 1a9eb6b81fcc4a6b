/*
 * Mounts the meeting page and then a content page with 'Hall 1' while the server already answers
 * 'Hall 2', and expects the new hall after leaving and coming back.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { ContentPageView } from '../content/content-page';
import { ContentPage, Meeting } from '../records/meeting';
import { MeetingPage } from './meeting-page';

test('whoever comes back to a meeting or its programme reads in which hall it goes on', async () => {
  fakeSession();
  // One answer serves both records: the meeting page shows its `location`, the content page its
  // `content`.
  const told = (hall: string) => ({ id: '7', location: hall, content: `<p>${hall}</p>` });
  fakeServer(() => told('Hall 2'));
  const meeting = Meeting.read(told('Hall 1'));
  const contentPage = ContentPage.read(told('Hall 1'));
  for (const open of [
    () => mount(MeetingPage, { meeting, height: 600 }),
    () => mount(ContentPageView, { meeting, contentPage, height: 600 }),
  ]) {
    const opened = open();
    await expect.element(page.getByText('Hall 1')).toBeVisible();
    // What has only just come is new enough.
    await new Promise((resolve) => setTimeout(resolve, 1100));
    // `leave` gives back a function that returns to the page, and the renewal is expected only
    // after that call.
    (await leave(opened))();
    await expect.element(page.getByText('Hall 2')).toBeVisible();
    opened.end();
  }
});
