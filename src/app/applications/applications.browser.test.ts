/*
 * Calls `openApplication` with a route that notes each opening, once with the page shown
 * throughout and once with it hidden in between.
 */
import { expect, test } from 'vitest';
import { Display } from '../../foundation/component';
import { router } from '../../foundation/router';
import { mount } from '../../foundation/testing/mount';
import { openApplication } from './applications';

test('an application that takes its time opens only while the person still waits for it', async () => {
  const opened: string[] = [];
  const route = 'slow-application';
  router.add({
    match: (hash) => (hash === route ? {} : null),
    steps: { open: async () => void opened.push(route) },
  });
  const page = mount(Display);
  const open = () => openApplication({ text: '', icon: 'users', route, before: async () => true }, page);
  await open();
  expect(opened).toEqual([route]);
  // Not awaited yet: the call has paused at `before`, so the page is hidden before `isShown` is
  // read.
  const opening = open();
  page.setHidden(true);
  await opening;
  expect(opened).toEqual([route]);
});
