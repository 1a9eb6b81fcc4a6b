import { expect, onTestFinished, test, vi } from 'vitest';
import { recordedNotices } from '../../data/request/testing';
import { giveUpWaiting } from '../../data/request/view-mask';
import type { Device } from '../../device/abilities';
import { device, useDevice } from '../../device/device';
import { mount } from '../../foundation/testing/mount';
import { Branch } from './branch';
import { BranchPage } from './branch-page';

test('no map opens for whoever has gone back while the position of a branch was awaited', async () => {
  const open = vi.fn<() => null>();
  onTestFinished(useDevice({ ...device, isNative: true, browser: { open } } as unknown as Device));
  recordedNotices();
  const page = mount(BranchPage, { branch: Branch.read({ address: '1 Mill Rd', city: 'Gary' }) });
  // Not awaited here, since the wait must be given up while it still lasts.
  const left = page.showWay();
  giveUpWaiting();
  await left;
  expect(open).not.toHaveBeenCalled();
  await page.showWay();
  expect(open).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('?q=1+Mill+Rd'), expect.anything());
});
