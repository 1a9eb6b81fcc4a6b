/*
 * Plays leaving and coming back with the two page events alone.
 */
import { expect, test } from 'vitest';
import { Text } from '../components/fields';
import { mount } from '../foundation/testing/mount';
import { refillFields } from './emptied-fields';

test('what stood in a field stands there again when the browser brings the page back without it', async () => {
  refillFields();
  const field = mount(Text, { value: 'PO 7' });
  field.control.value = 'PO 77';
  dispatchEvent(new Event('pagehide'));
  dispatchEvent(new Event('pageshow'));
  // Emptied after "pageshow" but before the delayed refill, as the browser does it.
  field.control.value = '';
  await expect.poll(() => field.control.value).toBe('PO 77');
});
