/*
 * Checks in a browser that the type filter still shows the chosen type when another type has the
 * same code, while the bare code is what goes out. Server and session are fakes, set up before the
 * filter panel is mounted.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ModelInput } from '../../components/panels/model-input';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import '../code-lists';
import { ActivitiesFilter } from './activities';

test('a type stays what was chosen, though another class has the same code', async () => {
  const type = (ACTV_CLASSF_CD: string, ACTV_TYPE_DESC: string) => ({
    ACTV_CLASSF_CD,
    ACTV_TYPE_DESC,
    ACTV_TYPE_CD: '01',
  });
  fakeServer(() => ({ rows: [type('12', 'PHONE CALL'), type('13', 'PICKING')] }));
  fakeSession();
  const model = new ActivitiesFilter();
  const panel = mount(ModelInput, { model, open: true });
  const field = page.getByRole('combobox', { name: 'Type', exact: true });
  await userEvent.click(field);
  await userEvent.click(page.getByRole('option', { name: 'Picking' }));
  await userEvent.click(page.getByRole('button', { name: 'Apply' }));
  // Shown again, the field has to find its text from the value in the model; by '01' alone it
  // could not tell Picking from Phone Call.
  panel.show();
  await expect.element(field).toHaveValue('Picking');
  expect(model.getFormatted('ACTV_TYPE_CD')).toBe('01');
});
