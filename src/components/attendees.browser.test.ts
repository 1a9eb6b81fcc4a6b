/*
 * Checks in a real browser that a further lookup in an attendee list leaves the earlier choice
 * alone as long as no other option is picked.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Attendee } from '../data/common/attendee';
import { fakeServer, fakeSession } from '../data/request/testing';
import { Store } from '../data/store';
import { mount } from '../foundation/testing/mount';
import { AttendeeList } from './attendees';

test('whoever was chosen stays invited while others of the same name are looked up', async () => {
  fakeSession();
  const amy = (EMP_TQ_LOC: string) => ({
    EMPLOYEE_ID: EMP_TQ_LOC,
    EMP_TQ_LOC,
    EMP_DISPLAY_NAME: 'Amy Hall',
    EMP_EMAIL: `amy@${EMP_TQ_LOC}.example`,
  });
  // "Amy" finds the one at TX13, anything else her namesake at TX20, so the e-mail address tells
  // which of them the store holds.
  fakeServer(({ fields }) => ({ rows: [amy(fields.QUERY === 'Amy' ? 'TX13' : 'TX20')] }));
  const store = new Store<Attendee>({ model: Attendee });
  store.add({});
  mount(AttendeeList, { store, height: 600 });
  const field = page.getByRole('combobox');
  await field.fill('Amy');
  await page.getByRole('option').click();
  expect(store.rows[0]!.EMAIL).toBe('amy@tx13.example');
  await field.fill('Amy Hall');
  // Waiting for TX20 makes sure that the second answer has come before the options are closed
  // without a choice.
  await expect.element(page.getByRole('option')).toHaveTextContent('TX20');
  await userEvent.keyboard('{Escape}');
  expect(store.rows[0]!.EMAIL).toBe('amy@tx13.example');
});
