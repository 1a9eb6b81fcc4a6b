import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { Container } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { contactsPage } from '../open-page';

test('the people whom one sees and adds are those of the current location, unless another one is named', async () => {
  fakeSession();
  const branch = (id: string) => ({ id, PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true });
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' } },
      rolluptree: [branch('TX13'), branch('TX14')],
    },
  });
  temporary(() => session.setUserFacade(null));
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('SupplierProfile') ? { results: [{ SUP_LOC_NO: '30414' }] } : { rows: [] },
  );
  const asked = () => sent.filter(({ name }) => name === 'Supplier.Contacts').at(-1)?.fields.P_TQ_LOC;
  const supLocNo = '30414';
  const tab = mount(Container, { height: 600 });
  tab.insert((await contactsPage({ supLocNo }))!);
  await expect.poll(asked).toBe('TX13');
  user.currentRollup = user.fetchRollupNode('TX14');
  await expect.poll(asked).toBe('TX14');
  tab.insert((await contactsPage({ supLocNo, tqLoc: 'TX13' }))!);
  await expect.poll(asked).toBe('TX13');
});
