/*
 * Signs with made-up pointer events and checks the picture that the field takes over. One test
 * turns the device between signing and DONE; the other opens the sheet without drawing.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { mount } from '../../foundation/testing/mount';
import { Signature } from '.';

const hold = {
  upright: () => page.viewport(400, 800),
  lying: () => page.viewport(800, 400),
};

/** How many points of a picture have ink. */
async function inkOf(picture: string) {
  const image = new Image();
  image.src = picture;
  await image.decode();
  const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
  context.drawImage(image, 0, 0);
  const { data } = context.getImageData(0, 0, image.width, image.height);
  // Every fourth byte is a point's opacity, which is zero where nothing was drawn.
  return data.filter((value, at) => at % 4 === 3 && value).length;
}

const touch = (el: Element, type: string, clientX: number, clientY: number) =>
  el.dispatchEvent(
    new PointerEvent(type, { clientX, clientY, pointerId: 1, isPrimary: true, buttons: 1, bubbles: true }),
  );

test.each([
  ['upright', 'lying'],
  ['lying', 'upright'],
] as const)('what was signed on a device held %s stays whole when it is turned', async (before, after) => {
  await hold[before]();
  const field = mount(Signature, {});
  field.open();
  const glass = () => document.querySelector('canvas')!;
  // The pad's code is loaded on demand, and the pad sets this style when it starts; strokes made
  // before that would be lost.
  await expect.poll(() => glass().style.touchAction).toBe('none');
  await Promise.all(
    document
      .querySelector('dialog')!
      .getAnimations()
      .map((each) => each.finished),
  );

  // Measured only after the sheet has stopped sliding. The stroke lies near the far corner, which
  // a narrower glass would cut off: at x 790 of 800, a width of 400 needs a scale of about 0.51.
  const { right, bottom } = glass().getBoundingClientRect();
  touch(glass(), 'pointerdown', right - 60, bottom - 10);
  for (let by = 50; by >= 10; by -= 10) {
    // A quicker line is thinner.
    await new Promise((moved) => setTimeout(moved, 20));
    touch(glass(), 'pointermove', right - by, bottom - 10);
  }
  touch(glass(), 'pointerup', right - 10, bottom - 10);
  const { width } = glass();
  await hold[after]();
  // The new width is set in the same step that redraws the strokes, so once it differs DONE takes
  // the redrawn picture.
  await expect.poll(() => glass().width).not.toBe(width);
  await userEvent.click(page.getByRole('button', { name: 'DONE' }));
  await expect.poll(() => document.querySelector('dialog')).toBeNull();
  expect(await inkOf(field.getValue())).toBeGreaterThan(20);
});

test('a signature stays when its sheet is opened again, until it is cleared', async () => {
  const field = mount(Signature, { value: 'data:,' });
  const leave = async (...buttons: readonly string[]) => {
    field.open();
    for (const name of buttons) await userEvent.click(page.getByRole('button', { name }));
    await expect.poll(() => document.querySelector('dialog')).toBeNull();
    return field.getValue();
  };
  // The old value is never drawn on the glass, so DONE alone finds it empty and changes nothing;
  // after CLEAR the empty picture is taken.
  expect([await leave('DONE'), await leave('CLEAR', 'DONE')]).toEqual(['data:,', '']);
});
