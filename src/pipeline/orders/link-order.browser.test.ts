import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { temporary } from '../../device/temporary';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { LinkOrder } from './link-order';

test('whoever links an order reads of the opportunity that a colleague has linked it to', async () => {
  fakeSession();
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN', PT_PROJECT_TRACKING_UPD: 'Y' } },
  });
  temporary(() => session.setUserFacade(null));
  const rows = [
    { PROJECT_CONTROL_NO: '1', PROJECT_TITLE: 'Dryer', LINKED: 'Y' },
    { PROJECT_CONTROL_NO: '2', PROJECT_TITLE: 'Conveyor', LINKED: 'N' },
  ];
  fakeServer(() => ({ rows, total_count: 2 }));
  const notices = recordedNotices({ confirm: false });
  mount(LinkOrder, { tqLoc: 'TX13', customerNo: '100', orderNo: '7', height: 500 });
  for (const title of ['Conveyor', 'Dryer']) await page.getByText(title).click();
  await expect
    .poll(() => notices.shown)
    .toEqual([
      'Link OCN to a Project: Link order #7 to Conveyor? It is linked to Dryer at present.',
      'Link OCN to a Project: Link order #7 to Dryer?',
    ]);
});
