/*
 * Mounts the snapshot against a fake server and counts badges before and after a change of notes
 * is told. That covers the way from the announcement through a renewed load to the redrawn tool.
 */
import { expect, test } from 'vitest';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { Ulda } from '../../data/session/ulda';
import { mount } from '../../foundation/testing/mount';
import { loadSupplier } from '../records/supplier';
import { SupplierSnapshot } from './supplier-snapshot';

test('a notebook is marked once somebody has written into it', async () => {
  fakeSession();
  // The Notebooks tool asks for one of three rights, and this is one of them.
  user.setUserData(new Ulda({ accessControl: { OP_ORDER_ENTRY_INQ: 'Y' } }));
  let hasNotebook = false;
  fakeServer(() => ({ results: [{ SUP_LOC_NO: '00071' }], singles: { hasNotebook } }));
  const { el } = mount(SupplierSnapshot, { supplier: await loadSupplier('00071') });
  const marks = () => el.querySelectorAll('.badge').length;
  expect(marks()).toBe(0);
  hasNotebook = true;
  // Nothing is saved here; the profile operation lists `notes` among what it shows, so telling it
  // is enough.
  changes.tell('notes');
  await expect.poll(marks).toBe(1);
});
