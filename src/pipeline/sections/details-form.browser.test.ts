/*
 * Mounts DetailsForm twice on a saved opportunity whose text for its industry differs from the
 * list's, and checks that merely showing it changes nothing, while choosing another code does.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { DetailsForm } from './details-form';

test('whoever only looks at an opportunity changes nothing, also where the lists have other words for its codes', async () => {
  const rows = [
    { CODE_VALUE: 'MI', DESCRIPTION: 'Mining' },
    { CODE_VALUE: 'FB', DESCRIPTION: 'Food' },
  ];
  fakeServer(() => ({ rows }));
  fakeSession();
  const industry = page.getByRole('combobox', { name: 'Industry' });
  // The second one finds the list loaded.
  for (const _ of [1, 2]) {
    const saved = { PROJECT_CONTROL_NO: '7', INDUSTRY: 'MI', INDUSTRY_DESC: 'MINES' };
    const value = Opportunity.read(saved);
    const form = mount(DetailsForm, { value });
    // Waiting for the list's own word makes sure that the list has arrived before the update is
    // checked.
    await expect.element(industry).toHaveValue('MI - Mining');
    expect(value.updateBody()).toEqual({ PROJECT_CONTROL_NO: '7' });
    await industry.fill('Food');
    await page.getByRole('option', { name: 'Food' }).click();
    expect(value.INDUSTRY_DESC).toBe('Food');
    // Ends this form, so that the next round finds a single Industry field on the page.
    form.end();
  }
});
