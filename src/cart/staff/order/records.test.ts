/*
 * Checks the records of an order's parts without a server or an engine: lines, their sources,
 * services, the override address and two code lists. A plain row goes in, some fields are changed
 * or a reply is taken, and then derived fields are compared, or what fetchServerData would send.
 * The values that were read count as the starting state, so a test must read first and change
 * afterwards. The tests share no state; the line helper builds a new record at each call.
 */
import { describe, expect, test } from 'vitest';
import { CountryGeoCode, VasCode } from './code-lists';
import { OrderLine } from './order-line';
import { OverrideAddress } from './override-address';
import { Source } from './source';
import { VasItem } from './vas-items';

describe('a line', () => {
  // The fields passed in come last and win, so groupSerial 'z01' replaces 'a01' while the other
  // three stay.
  const line = (more: object = {}) =>
    OrderLine.read({ orderLineNo: '1', itemNo: '5', mfrCtlNo: '77', groupSerial: 'a01', ...more });

  test('stands in the catalogue’s lists like a product', () => {
    const shown = line({
      mfrName: 'HALVORN',
      mfgPartNo: '6205',
      shortDesc: 'Bearing',
      itemImageName: 'abc.jpg',
    });
    expect(shown).toMatchObject({
      displayName: 'Halvorn 6205',
      shortDescription: 'Bearing',
      itemKey: '5-77a01',
    });
    expect(shown.thumbNailImagePath).toMatch(/\/images\/item\/abc_small\.jpg$/);
    expect(line({ groupSerial: 'z01' }).isZCode).toBe(true);
  });

  test('sends a group of fields once one of them has changed, and not when it was changed back', () => {
    const unchanged = { itemInfoChange: 'N', moreInfoChange: 'N', sourcingInfoChange: 'N' };
    // The quantity and the source belong to the row that is read, so they aren't changes yet and
    // dirty stays 'N'.
    const changed = line({ opQtyOrdered: 2, itemSourcing: [{ requestTo: 'TX14' }] });
    expect(changed.fetchServerData()).toEqual({ orderLineNo: '1', dirty: 'N', ...unchanged });
    expect(changed.fetchServerDataAlt()).toMatchObject({
      dirty: 'N',
      promsdDelivDt: '1900-01-01',
      scheduleProcessDate: '1900-01-01',
    });

    changed.opQtyOrdered = 3;
    const sent = changed.fetchServerData();
    expect(sent).toMatchObject({
      dirty: 'Y',
      ...unchanged,
      itemInfoChange: 'Y',
      tqno: '77a01',
      opQtyOrdered: 3,
    });
    // toMatchObject passes over fields that it wasn't given, so undefined values are looked for
    // separately.
    expect(Object.values(sent)).not.toContain(undefined);
    // Five fields go out even for an unchanged line: its number, dirty and the three change flags.
    // The other 21 come with the group to which the quantity belongs.
    expect(Object.keys(sent)).toHaveLength(5 + 21);
    expect(changed.fetchServerDataAlt()).toMatchObject({ salesUOMQtyOrdered: 3, itemInfoChanged: true });
    // 2 is the value that was read, so a change is found by comparing with that, not by a flag
    // that stays set.
    changed.opQtyOrdered = 2;
    expect(changed.fetchServerData().dirty).toBe('N');

    changed.itemSourcing.allRows[0]!.transferQty = 4;
    const sources = JSON.parse(changed.fetchServerData().itemSourcing);
    expect(sources).toMatchObject([{ requestTo: 'TX14', transferQty: 4, excessFlag: 'N' }]);
    // With the list empty no source is left that could be changed itself; the missing row has to
    // count.
    changed.itemSourcing.removeAll();
    expect(changed.sourcingInfoChange).toBe(true);
  });

  test('has the quantity that was ordered, and no sources once an answer has none for it', () => {
    const ordered = line({ opQtyOrdered: 2, itemSourcing: [{ requestTo: 'TX14' }] });
    // A null qty doesn't hide the ordered 3, and a reply that doesn't mention the sources leaves
    // them alone. The explicit null in the next reply empties them.
    ordered.takeReply({ opQtyOrdered: 3, qty: null });
    expect(ordered).toMatchObject({ qty: 3, opQtyOrdered: 3, itemSourcing: { count: 1 } });
    ordered.takeReply({ itemSourcing: null });
    expect(ordered.itemSourcing.count).toBe(0);
  });

  test.each([0, 1])('keeps two sources at one place apart while number %d of them is changed', (at) => {
    const itemSourcing = ['11111111', '22222222'].map((ctlNo) => ({
      requestTo: 'DC07',
      ctlNo,
      transferQty: 2,
    }));
    // With number 0 changed, 11111111 is expected to ask for 3 and 22222222 for 2, in the order of
    // the answer. Place and quantity are the same for both, so ctlNo alone can match them.
    const asked = (left: typeof itemSourcing) =>
      left.map(({ ctlNo }) => ({ reqCtlNo: ctlNo, transferQty: ctlNo === itemSourcing[at]!.ctlNo ? 3 : 2 }));
    // A colleague may have taken the other one back since.
    for (const left of [itemSourcing, itemSourcing.toReversed(), [itemSourcing[at]!]]) {
      const changed = line({ itemSourcing });
      changed.itemSourcing.allRows[at]!.transferQty = 3;
      changed.takeReply({ itemSourcing: left });
      expect(changed.fetchSourcingData()).toMatchObject(asked(left));
    }
  });

  test.each([
    ['O1', true, ''],
    ['MA', true, 'M'],
    ['O4', true, 'M'],
    ['MI', false, 'C'],
    ['RB', false, 'R'],
    ['RC', false, 'A'],
    ['PI', false, 'P'],
  ])('with a cost from %s says so', (costSource, costOverride, costSourceDescCalc) => {
    expect(line({ costSource })).toMatchObject({ costOverride, costSourceDescCalc });
  });

  test('works out what it earns, to the cent', () => {
    const priced = line({
      opQtyOrdered: 3,
      unitSellPrice: 1.15,
      exchUnitSellPrice: 2,
      unitCost: 0.92,
      exchUnitCost: 1,
    });
    // 3 × 1.15 falls just short of 3.45 in floating point, and toEqual compares exactly, so the
    // subtotal has to be rounded. The margin is (1.15 − 0.92) / 1.15, or 20 percent, and needs
    // closeTo.
    expect([priced.subtotal, priced.currencyUnitCost, priced.unitCostGP]).toEqual([
      3.45,
      1,
      expect.closeTo(20),
    ]);
    priced.displayCurrencyType = 'F';
    expect([priced.subtotal, priced.currencyUnitCost]).toEqual([6, 0.92]);
    // Without a price there is nothing to divide by, and the margin is 0 instead of NaN or
    // infinite.
    expect(line({ unitCost: 5 }).unitCostGP).toBe(0);
    expect(line({ opQtyOrdered: 'many', unitSellPrice: 1 }).subtotal).toBe(0);
    expect(line({ errorList: null }).lowGP).toBe(false);
    for (const errorList of [[' LOW GROSS PROFIT FOUND 3%'], 'LOW GROSS PROFIT FOUND 3%']) {
      const poor = line({ errorList });
      expect(poor.lowGP).toBe(true);
      // The reply brings a price but no errorList, and that is enough to drop the former warning.
      poor.takeReply({ unitSellPrice: 9 });
      expect(poor.lowGP).toBe(false);
    }
    const special = { itemNo: '99999999' };
    expect(
      [line(special), line({ ...special, supplierSalesSupportCost: 1 })].map((each) => each.supportsSSS),
    ).toEqual([false, true]);
  });
});

test('a source tells its quantities from before the change, and its number with eight digits', () => {
  const source = Source.read({ transferQty: 2, ctlNo: '123456' });
  // The original quantities are those from the reading: 2 for the transfer, and 0 for the purchase
  // that the row didn't have.
  source.set({ transferQty: 5, purchaseQty: 1 });
  expect(source.fetchServerData()).toMatchObject({
    transferQty: 5,
    transferQtyOrig: 2,
    purchaseQtyOrig: 0,
    reqCtlNo: '00123456',
  });
  expect(
    ['', '1234567', '12345678'].map((ctlNo) => Source.read({ ctlNo }).fetchServerData().reqCtlNo),
  ).toEqual(['', '001234567', '12345678']);
});

test('a service costs an amount or a part of the order, never both', () => {
  // With both given the percentage wins, even over the type that the row names, and the amount is
  // emptied.
  const item = VasItem.read({ VAS_UNIT_PRICE: 10, VAS_UNIT_PRICE_PCT: 2.5, VAS_PRICE_TYPE: 'price' });
  expect([item.VAS_PRICE_TYPE, item.VAS_UNIT_PRICE]).toEqual(['percent', null]);
  expect(item.fetchServerData()).toMatchObject({
    VAS_UNIT_PRICE: 0,
    VAS_UNIT_PRICE_PCT: 2.5,
    VAS_QUANTITY: 1,
  });
  item.VAS_PRICE_TYPE = 'price';
  expect(item.VAS_UNIT_PRICE_PCT).toBeNull();
  // A percentage of 0 counts as none.
  expect(VasItem.read({ VAS_UNIT_PRICE_PCT: 0 }).VAS_PRICE_TYPE).toBe('price');
});

test('a service that isn’t charged stays so when something else of it changes', () => {
  const sent = (row: object) => {
    const { VAS_CHARGABLE_FLAG, VAS_PRINT_DETAIL_FLAG, VAS_PRINT_VAS_REPORT } =
      VasItem.read(row).fetchServerData();
    return [VAS_CHARGABLE_FLAG, VAS_PRINT_DETAIL_FLAG, VAS_PRINT_VAS_REPORT].join('');
  };
  expect(sent({ CHARGEABLE_FLAG: 'N', PRINT_DETAIL_FLAG: 'N', PRINT_VAS_REPORT: 'Y' })).toBe('NNY');
  // Null, empty and absent flags fall back to 'Y', 'Y' and 'N' in this order.
  expect(sent({ CHARGEABLE_FLAG: null, PRINT_DETAIL_FLAG: '' })).toBe('YYN');
});

test('an address abroad is sent in capitals, with the county that it came with', () => {
  // counties holds JSON and is parsed; 'x' is no JSON and stays the text it was.
  const address = OverrideAddress.read({
    country: 'MÉXICO',
    county: '17',
    counties: '[{"id":1}]',
    geocodes: 'x',
  });
  expect(address).toMatchObject({ country: 'México', export: true, counties: [{ id: 1 }], geocodes: 'x' });
  expect(address.fetchServerData()).toMatchObject({ country: 'MÉXICO', county: '17', noGeoChange: false });
  // export follows from the country here and isn't among the fields to send.
  expect(address.fetchServerData()).not.toHaveProperty('export');
});

test('codes of services and countries are shown on demand only', () => {
  const shown = (more: object) => new VasCode({ VAS_CODE: '12', DESCRIPTION: 'cut', ...more }).DISPLAY;
  expect([shown({}), shown({ DISPLAY_CODE: true })]).toEqual(['Cut', '12 - Cut']);
  expect(shown({ DISPLAY_CODE: true, VAS_CODE: '0' })).toBe('Cut');
  expect(['', 'CA', 'FR'].map((code) => new CountryGeoCode({ COUNTRY_CD: code }).TQ_FIRST_SORT)).toEqual([
    0, 2, 9999,
  ]);
});
