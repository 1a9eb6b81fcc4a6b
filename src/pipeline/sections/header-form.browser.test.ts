/*
 * Mounts HeaderForm on new and saved opportunities, changes or empties the location, and checks
 * what becomes of the customer and of the form's validity.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { RollupNode } from '../../data/session/rollup-node';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { HeaderForm } from './header-form';

test('a new opportunity keeps its customer only in a location to which they belong', () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const customer = { CUSTOMER_NUMBER: 'TX1310000100', CUSTOMER_OWNER: 'Kim' };
  // Starts each case from a fresh opportunity in TX13 with a customer from there, so that the
  // cases don't affect each other.
  const after = (location: object, more: object = {}) => {
    const value = new Opportunity({ TQ_LOC: 'TX13', ...customer, ...more });
    const form = mount(HeaderForm, { value });
    settle();
    form.getSelLocation()!.setSelection(new RollupNode(location));
    settle();
    return [value.TQ_LOC, value.CUSTOMER_NUMBER, value.CUSTOMER_OWNER];
  };
  // SOUTH has the customer's branch TX13 below it, so the customer still belongs there.
  expect(after({ id: 'SOUTH', items: [{ id: 'TX13' }] })).toEqual(['SOUTH', 'TX1310000100', 'Kim']);
  expect(after({ id: 'GA10' })).toEqual(['GA10', '', '']);
  // The control number makes it a saved opportunity, which keeps its customer wherever it is
  // moved.
  expect(after({ id: 'GA10' }, { PROJECT_CONTROL_NO: '7' })).toEqual(['GA10', 'TX1310000100', 'Kim']);
});

test('an opportunity of a colleague’s location stays there when its title is corrected', () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const words = { PROJECT_TITLE: 'Dryer', PROJECT_DESCRIPTION: 'Bearings' };
  const value = Opportunity.read({ PROJECT_CONTROL_NO: '7', TQ_LOC: 'TX14', ...words });
  const form = mount(HeaderForm, { value });
  settle();
  // The location is shown and accepted although the test never selects a record for it.
  expect([form.getSelLocation()!.control.value, form.validate().valid]).toEqual(['TX14', true]);
  form.getSelLocation()!.setValue(null);
  settle();
  // Emptying the field by hand is different: then the required location is reported as missing.
  expect(form.validate().required).toEqual(['TQ Location']);
});
