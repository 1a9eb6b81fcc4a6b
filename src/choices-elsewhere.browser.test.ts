/*
 * Moves a person between locations and checks which values in the filter of a mounted list
 * survive. The place changes through `goTo`, which sets the person's rollup, or through a setter
 * of the view, such as `setTqLoc` or `setKey`. `settle()` then runs what follows from the change,
 * and the tests read the filter model of the list's store or the location that a view asks for.
 * While `ledFrom` on `user` names a place, the tests that set it expect the views to stay there.
 */
import { beforeEach, expect, test } from 'vitest';
import { AlertList } from './alerts/list/alert-list';
import { RuleList } from './alerts/maintenance/rule-list';
import { fastFind } from './components/lookups';
import { Locals } from './data/common/customer-summary';
import { fakeServer, fakeSession } from './data/request/testing';
import { session, user } from './data/session/current';
import { settle } from './foundation/reactive';
import { mount } from './foundation/testing/mount';
import { SummariesView } from './orders/summaries/summaries-view';
import { OpportunityList } from './pipeline/opportunity/opportunity-list';
import { CallPlanList, SalesPlanList } from './plans/lists/customer-lists';
import { CallPlanRollupList } from './plans/lists/rollup-lists';

const place = (id: string, PERCEIVED_USER_ROLE: string, items: object[] = []) => ({
  id,
  PERCEIVED_USER_ROLE,
  hasRollupAccess: true,
  items,
});

// SOUTH holds two branches and a team, because a move from TX1 to TX2 keeps the kind of place, and
// one to T1 changes it.
beforeEach(() => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const south = place('SOUTH', 'REG', [place('TX1', 'BRCH'), place('TX2', 'BRCH'), place('T1', 'TEAM')]);
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX1' } },
      rolluptree: [south],
    },
  });
});

/**
 * The id has to be one of the four in the tree above.
 */
const goTo = (id: string) => {
  user.currentRollup = user.fetchRollupNode(id);
  settle();
};

test('the pipeline forgets the account in its filter where that can’t be chosen', () => {
  const list = mount(OpportunityList, { tqLoc: 'TX1' });
  const chosen = list.getStore()!.filterModel!;
  // The inner `new` makes the store, whose `model` is a class; the outer one makes a record of it.
  const account = new new Locals().model({ TQ_LOC: 'TX1', CUSTOMER_NO: '100' });
  chosen.setAny({ CUSTOMER_RECORD: account, INDUSTRY: 'MI' });
  const after = (tqLoc: string) => {
    list.setTqLoc(tqLoc);
    settle();
    return [chosen.get('CUSTOMER_ACCOUNT'), chosen.get('INDUSTRY')];
  };
  // Elements are evaluated from left to right: first from TX1 to its region, where the account
  // "TX1" + "100" can still be chosen, then from there to TX2, where it can't.
  expect([after('SOUTH'), after('TX2')]).toEqual([
    ['TX1100', 'MI'],
    ['', 'MI'],
  ]);
});

test.each([AlertList, RuleList])('%o forgets a kind of alert that a team may not be offered', (List) => {
  const list = mount(List as typeof AlertList, { tqLoc: 'TX1' });
  const chosen = list.getStore()!.filterModel!;
  chosen.setAny({ TYPE_CD: 4, NAME: 'late' });
  const after = (id: string) => {
    goTo(id);
    return [chosen.get('TYPE_CD'), chosen.get('NAME')];
  };
  expect([after('TX2'), after('T1')]).toEqual([
    [4, 'late'],
    [null, 'late'],
  ]);
});

test('plans forget the customer or representative in their filter, who belongs to one location', () => {
  const lists = [CallPlanList, SalesPlanList].map((List) => mount(List as typeof CallPlanList));
  const rollup = mount(CallPlanRollupList, { key: 'TX1' });
  for (const list of lists) list.getStore()!.filterModel!.setAny({ CUSTOMER_NO: '100' });
  rollup.getStore()!.filterModel!.setAny({ EMPLOYEE_ID: '7' });
  const chosen = () => [
    ...lists.map((list) => list.getStore()!.filterModel!.get('CUSTOMER_NO')),
    rollup.getStore()!.filterModel!.get('EMPLOYEE_ID'),
  ];
  // Nothing has moved yet. Without this check the test would also pass if the filters had never
  // taken the values.
  settle();
  expect(chosen()).toEqual(['100', '100', '7']);
  // The plan lists follow the person's own place, but the rollup list goes by its `key`, so both
  // have to move.
  goTo('TX2');
  rollup.setKey('TX2');
  settle();
  expect(chosen()).toEqual(['', '', '']);
});

test('alerts about a customer stay theirs when the person goes on elsewhere', () => {
  // Reads the filter at TX2, then goes back, so that the second call starts at TX1 like the first.
  const asked = (partnerId: string | null) => {
    const list = mount(AlertList, { tqLoc: 'TX1', partnerId });
    goTo('TX2');
    const { TQ_LOC, PARTNER } = list.getStore()!.filterModel!.getData();
    goTo('TX1');
    return [TQ_LOC, PARTNER];
  };
  expect([asked('100'), asked(null)]).toEqual([
    ['TX1', '100'],
    ['TX2', ''],
  ]);
});

test('alerts and their rules stay where the person was before an order led elsewhere, with their filter', () => {
  goTo('T1');
  const lists = [AlertList, RuleList].map((List) => mount(List as typeof AlertList, { tqLoc: 'T1' }));
  const models = lists.map((list) => list.getStore()!.filterModel!);
  const asked = () => models.map((chosen) => [chosen.get('TQ_LOC'), chosen.get('TYPE_CD')]);
  // Mounts a new field for each call, as the value it starts with is what counts.
  const ofNewRule = () => mount(fastFind.Location).getValue();
  for (const chosen of models) chosen.setAny({ TYPE_CD: 4 });
  // Set before the move, so that the lists already find it when the rollup changes.
  user.set({ ledFrom: 'T1' });
  goTo('TX2');
  expect(asked()).toEqual([
    ['T1', 4],
    ['T1', 4],
  ]);
  expect(ofNewRule()).toBe('T1');
  user.set({ ledFrom: '' });
  settle();
  expect(asked()).toEqual([
    ['TX2', null],
    ['TX2', null],
  ]);
  expect(ofNewRule()).toBe('TX2');
});

test('the number of transactions is that of the region from which an order led to a branch', () => {
  goTo('SOUTH');
  const counts = mount(SummariesView);
  const counted = () => counts.getMaster()!.getAsked().tqLoc;
  user.set({ ledFrom: 'SOUTH' });
  goTo('TX2');
  expect(counted()).toBe('SOUTH');
  user.set({ ledFrom: '' });
  settle();
  expect(counted()).toBe('TX2');
});
