import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { ReportList } from './report-list';

test('the report says which location its filter asks for', () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const list = mount(ReportList, { asked: { rollup: 'DIV', tqLoc: 'RG13' } });
  const filter = list.getStore()!.filterModel!;
  const after = (change: () => unknown) => {
    change();
    settle();
    return list.getSubTitle();
  };
  expect(after(() => {})).toBe('RG13');
  expect(after(() => filter.setAny({ TQ_LOC: 'RG12' }))).toBe('RG12');
  expect(after(() => filter.reject())).toBe('RG13');
});
