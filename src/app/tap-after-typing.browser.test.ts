/*
 * Leaves a word unfinished in a field, scrolls down to a button 800px below it and taps that: the
 * tap must arrive, and the page must stay where it was.
 */
import { expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { Text } from '../components/fields';
import { Container } from '../foundation/component';
import { Button } from '../foundation/controls';
import { press } from '../foundation/testing/drag';
import { hearing } from '../foundation/testing/hearing';
import { mount } from '../foundation/testing/mount';

await hearing(() => import('./tap-after-typing'));

test('a tap meets its button while the last word of a text far above is still under its line', async () => {
  const tapped = vi.fn<() => void>();
  const page = mount(Container, { scrollable: true });
  page.el.style.blockSize = '600px';
  const [above, button] = [mount(Text), mount(Button, { text: 'Save', handler: tapped })];
  button.el.style.marginBlock = '800px';
  page.el.append(above.el, button.el);
  above.control.focus();
  // Typing by `userEvent` would finish the word at once; a composition stays open until the tap
  // takes the focus away, which is what makes browsers scroll back.
  await cdp().send('Input.imeSetComposition', { text: 'Pump', selectionStart: 4, selectionEnd: 4 });
  button.el.scrollIntoView({ block: 'center' });
  // Read only after scrolling, as this is the position to be restored.
  const { scrollTop } = page.el;
  await (await press(button.el)).leave();
  expect(tapped).toHaveBeenCalledOnce();
  expect(page.el.scrollTop).toBe(scrollTop);
  expect(above.getValue()).toBe('Pump');
});
