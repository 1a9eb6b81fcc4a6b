import { expect, test } from 'vitest';
import { Item } from './item';

test('a change sends what the code asks for, and nothing else that only the server knows', () => {
  const item = Item.read({
    VAS_CTL_NO: '7',
    TEMPLATE: [{ COLUMN_NAME: 'OLD_UNIT_PRICE' }],
    OLD_UNIT_PRICE: '12.50',
    ROW_VERSION: 4,
  });
  const sent = item.updateBody();
  expect(sent).toMatchObject({ VAS_CTL_NO: '7', OLD_UNIT_PRICE: '12.50', CUST_TITLE: '' });
  expect(sent).not.toHaveProperty('ROW_VERSION');
});
