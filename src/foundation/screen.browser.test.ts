import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { screen } from './screen';

afterEach(() => page.viewport(400, 800));

test('is a phone or a tablet by the smaller side; an opened keyboard changes nothing', async () => {
  const resize = async (width: number, height: number) => {
    await page.viewport(width, height);
    return screen.isPhone ? 'phone' : 'tablet';
  };
  expect(await resize(400, 800)).toBe('phone');
  expect(await resize(800, 400)).toBe('phone');
  expect(await resize(1024, 768)).toBe('tablet');
  const field = document.createElement('input');
  document.body.append(field);
  field.focus();
  expect(await resize(1024, 400)).toBe('tablet');
  field.blur();
  expect(await resize(1024, 600)).toBe('tablet');
  expect(await resize(1024, 768)).toBe('tablet');
  expect(await resize(1024, 600)).toBe('phone');
});
