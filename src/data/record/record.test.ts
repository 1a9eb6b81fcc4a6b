import { expect, test } from 'vitest';
import { boolean, flag, number, record, text } from './index';

class Line extends record('cart line', {
  QTY: number({ allowNull: true, default: 1 }),
  PRICE: number({ mapping: 'COST.UNIT' }),
  IS_RUSH: flag(),
  IS_DEAR: boolean({ persist: false }),
  COUNTRY: text(),
}) {
  get TOTAL() {
    return (this.QTY ?? 0) * this.PRICE;
  }

  override get IS_DEAR() {
    return this.TOTAL > 5;
  }

  override get COUNTRY() {
    return super.COUNTRY || 'US';
  }

  override set COUNTRY(value) {
    super.COUNTRY = value;
  }
}

test('reads a row of a reply', () => {
  const line = Line.read({ COST: { UNIT: '$1,002.50' }, IS_RUSH: ' y ', NOTE: 'kept' });
  expect(line).toMatchObject({
    QTY: 1,
    PRICE: 1002.5,
    TOTAL: 1002.5,
    IS_RUSH: true,
    IS_DEAR: true,
    COUNTRY: 'US',
  });
  expect(line.get('NOTE')).toBe('kept');
  line.COUNTRY = 'CA';
  expect(line.COUNTRY).toBe('CA');
});
