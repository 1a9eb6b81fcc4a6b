import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { goToTransactions } from '../links';
import { SummaryList } from './summary-list';

test('a location leads to its transactions, also where the server writes blanks behind it', async () => {
  fakeSession();
  const branch = { id: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true };
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN' }, rolluptree: [branch] },
  });
  temporary(() => session.setUserFacade(null));
  fakeServer(() => ({ isBranch: true, rows: [{ TYPE: 'Quotes', TQ_LOC: 'TX13  ', MTD_QTY: 3 }] }));
  const opened = noteOpened(goToTransactions);
  mount(SummaryList, { height: 600, asked: { tqLoc: 'TX13' } });
  const tap = async () => {
    await page.getByText('Quotes').click();
    return opened.at(-1);
  };
  await expect.poll(tap).toMatchObject({ tqLoc: 'TX13', orderTypeCd: 'Q' });
});
