/*
 * Checks how the quantities typed for a location reach the sources of an order line and what the
 * server is then told. Locations and lines are read from plain data, linkSources pairs them, and
 * ask or noteAsked carries the quantities over to the source. The sent helper then shows the
 * outcome as current and earlier quantities. Further tests pass a reply to takeReply while local
 * changes are still open, or load a SourceLocations store to check the order and identity of its
 * rows. The tests build their own records, so changing one leaves the others alone.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../../data/request/testing';
import { OrderLine } from '../order/order-line';
import { SourceLocation, SourceLocations } from './records/source-location';
import { ask, linkSources, noteAsked, sourcedQuantity } from './sourcing';

const place = (location: string, more: object = {}) => SourceLocation.read({ location, ...more });
/**
 * A function, because the tests change the line they get. The sources add up to the 10 ordered:
 * TX13 gives 4, and DC05 gives 3 from stock and 3 by purchase.
 */
const line = () =>
  OrderLine.read({
    opQtyOrdered: 10,
    itemSourcing: [
      { requestTo: 'TX13', transferQty: 4, qtyRequested: 4 },
      { requestTo: 'DC05', transferQty: 3, purchaseQty: 3, qtyRequested: 3 },
    ],
  });
/**
 * One tuple per source: place, stock quantity now and before, purchase quantity now and before. A
 * "before" of 0 also stands for a quantity that hasn't changed.
 */
const sent = (of: OrderLine) =>
  of
    .fetchSourcingData()
    .map((each: Record<string, unknown>) => [
      each.sourceLoc,
      each.transferQty,
      each.transferQtyOrig,
      each.purchaseQty,
      each.purchaseQtyOrig,
    ]);

test('a line counts what is requested and what is bought', () => {
  const own = line();
  // With nothing left out, 4 + 3 + 3 = 10; without TX13, 3 + 3 = 6; without DC05, 4.
  expect([undefined, ...own.itemSourcing.allRows].map((except) => sourcedQuantity(own, except))).toEqual([
    10, 6, 4,
  ]);
});

// The limit is what is available plus what this line already holds, for example 5 + 2 + 1 = 8. The
// sum has to be rounded, as 0.7 + 0.1 gives 0.7999999999999999 in floating point, and it stops at
// 0, since -4 + 3 would be negative. A place that already gives something stays enabled even at a
// limit of 0, so that its quantity can be lowered.
test.each([
  ['nothing there', { qtyAvail: 0 }, 0, true],
  ['all of it taken', { qtyAvail: 0, transferQty: 3 }, 3, false],
  ['some of it taken', { qtyAvail: 5, transferQty: 2, purchaseQty: 1 }, 8, false],
  ['a length of it taken', { qtyAvail: 0.7, transferQty: 0.1 }, 0.8, false],
  ['more promised than there was', { qtyAvail: -4, transferQty: 3 }, 0, false],
])('%s limits what can be asked', (_name, data, maxRequestQty, disableSourcing) => {
  const location = place('TX13', data);
  expect(location).toMatchObject({ maxRequestQty, disableSourcing });
  // Typing a quantity must not move the limit, which rests on the saved quantities.
  location.transferQty = 1;
  expect(location.maxRequestQty).toBe(maxRequestQty);
});

test('a place has again what it no longer gives, also before its list has been read anew', () => {
  const location = place('TX13', { qtyAvail: 0, transferQty: 3 });
  location.transferQty = 0;
  // beginSave returns the function that confirms the save; calling it at once plays a save that
  // succeeded. The 3 given back make the stock 0 + 3, and with nothing saved any more the limit is
  // 3 as well.
  location.beginSave()();
  expect(location).toMatchObject({ qtyAvail: 3, maxRequestQty: 3, disableSourcing: false, isDirty: false });
});

test('the server hears of a changed quantity what it was, of the other one nothing', () => {
  const changed = line();
  const location = place('DC05', { transferQty: 3, purchaseQty: 3, unitCost: 7, locationType: 'W' });
  const links = linkSources([place('TX14'), location], changed.itemSourcing.allRows);
  const source = links.get(location)!;
  // TX14 has no source in this line, so only DC05 is linked. The source learns cost and type with
  // dirty set to false, which is why the line doesn't count as changed yet.
  expect([links.size, source.unitCost, source.locType, changed.sourcingInfoChange]).toEqual([
    1,
    7,
    'W',
    false,
  ]);
  location.purchaseQty = 1;
  // ask first sets the saved 3 and 3 as known, then the wanted 3 and 1. Only the purchase differs,
  // so only it carries an earlier quantity.
  ask(changed, location, source);
  expect(sent(changed)).toEqual([
    ['TX13', 4, 0, 0, 0],
    ['DC05', 3, 0, 1, 3],
  ]);
  // Refused: the real quantities are back.
  changed.itemSourcing.allRows.forEach((each) => each.reject());
  expect([source.transferQty, source.purchaseQty]).toEqual([3, 3]);
});

test('a new source goes without a trace when it is refused', () => {
  const changed = line();
  const location = place('TX14', { requestType: 'T' });
  location.transferQty = 2;
  // Without a linked source, ask adds a new one that starts from the saved quantities, here 0, and
  // returns the function that removes it again.
  const takeBack = ask(changed, location);
  expect(sent(changed)[2]).toEqual(['TX14', 2, 0, 0, 0]);
  takeBack();
  expect([changed.itemSourcing.count, changed.sourcingInfoChange]).toEqual([2, false]);
});

test('what a colleague has changed of a place stays beside what is changed here', () => {
  const changed = line();
  const [branch, center] = changed.itemSourcing.allRows;
  branch!.carrierAcct = 'X1';
  center!.set({ transferQty: 1, qtyRequested: 3 });
  const itemSourcing = [
    { requestTo: 'TX13', transferQty: 2, qtyRequested: 2, carrierCd: 'PARG', carrierAcct: 'Y2' },
    { requestTo: 'DC05', transferQty: 3, purchaseQty: 5, qtyRequested: 5, carrierCd: 'PARG' },
  ];
  // The merge goes field by field: TX13 takes the colleague's 2 but keeps the local account X1,
  // while DC05 keeps the local 1 and takes the purchase of 5.
  changed.takeReply({ itemSourcing });
  const now = changed.itemSourcing.allRows.map((each) => [
    each.transferQty,
    each.purchaseQty,
    each.carrierCd,
    each.carrierAcct,
  ]);
  expect(now).toEqual([
    [2, 0, 'PARG', 'X1'],
    [1, 3, 'PARG', ''],
  ]);
});

test('clearing tells what each location gave', () => {
  const cleared = line();
  const links = linkSources(
    [place('TX13', { transferQty: 4 }), place('DC05', { transferQty: 3, purchaseQty: 3 })],
    cleared.itemSourcing.allRows,
  );
  // Must run before the quantities are set to 0: it commits what each location gave, and the zeros
  // are then reported as changes from 4, 3 and 3.
  noteAsked(links);
  for (const source of cleared.itemSourcing.allRows) source.set({ transferQty: 0, purchaseQty: 0 });
  expect(sent(cleared)).toEqual([
    ['TX13', 0, 4, 0, 0],
    ['DC05', 0, 3, 0, 3],
  ]);
});

test('branches stand before centers and suppliers, however the rows are sorted', () => {
  const rows = [
    { location: '30211', locationType: 'V' },
    { location: 'DC05', locationType: 'W' },
    { location: 'TX14', locationType: 'S' },
    { location: 'TX13', locationType: 'S' },
    { location: 'X', locationType: '' },
  ];
  // Sorting by location alone would put 30211 first and DC05 before the branches. The location
  // type ranks first, and the location decides only within it, as with TX13 and TX14.
  const store = new SourceLocations({ sorters: [{ property: 'location' }] });
  store.loadRawData(rows);
  expect(store.rows.map(({ location }) => location)).toEqual(['TX13', 'TX14', 'DC05', '30211', 'X']);
});

test('a product that can come from nowhere has an empty list', async () => {
  fakeSession();
  fakeServer(() => ({ sourcingList: null }));
  const asked = 'mfrCtlNo groupSerial itemNo orderLineNo prodGroupNo tqLoc customerNo orderCtlNo'.split(' ');
  const store = new SourceLocations({ params: Object.fromEntries(asked.map((name) => [name, '1'])) });
  expect(await store.load()).toMatchObject({ success: true, records: [] });
});

test('each storeroom of a branch keeps its own stock and request, also once the list is read again', () => {
  const changed = OrderLine.read({
    opQtyOrdered: 10,
    itemSourcing: [{ requestTo: 'TX13', locStoreroomNo: '010', transferQty: 3, qtyRequested: 3 }],
  });
  // Both rows share the location TX13, so the storeroom has to be part of what identifies a row;
  // otherwise loading would merge the stocks of 40 and 5.
  const rows = [
    { location: 'TX13', locationStoreroomNo: '000', qtyAvail: 40 },
    { location: 'TX13', locationStoreroomNo: '010', qtyAvail: 5, transferQty: 3 },
  ];
  const store = new SourceLocations();
  store.loadRawData(rows);
  const [main, second] = store.rows;
  store.loadRawData(rows);
  expect(store.rows).toEqual([main, second]);
  expect(store.rows.map(({ qtyAvail }) => qtyAvail)).toEqual([40, 5]);
  const links = linkSources(store.rows, changed.itemSourcing.allRows);
  // The exact storeroom wins over the same location, so the request for 010 goes to the second row
  // and the first stays without a source.
  expect([links.has(main!), links.get(second!)?.locStoreroomNo]).toEqual([false, '010']);
});

test.each([
  ['gives nothing', []],
  ['gives some itself', ['000']],
])('goods from a storeroom that is no longer listed are not asked of another that %s', (_name, others) => {
  const transferQty = 2;
  const itemSourcing = [...others, '010'].map((locStoreroomNo) => {
    return { requestTo: 'TX13', locStoreroomNo, transferQty, qtyRequested: transferQty };
  });
  const changed = OrderLine.read({ opQtyOrdered: 10, itemSourcing });
  // The listed storeroom 000 has saved 0 in the first case and 2 in the second, where it also has
  // a source of its own.
  const listed = place('TX13', { locationStoreroomNo: '000', transferQty: others.length && transferQty });
  // The source of 010 finds no row of its own. It may not fall back on 000, which either gives
  // nothing or is already matched by its own source, so there are 0 links or 1.
  const links = linkSources([listed], changed.itemSourcing.allRows);
  expect([changed.itemSourcing.allRows.at(-1)!.locStoreroomNo, links.size]).toEqual(['010', others.length]);
});

test('goods from another storeroom than the one listed for their place are asked for once', () => {
  const itemSourcing = [{ requestTo: 'TX13', locStoreroomNo: '010', transferQty: 3, qtyRequested: 3 }];
  const changed = OrderLine.read({ opQtyOrdered: 10, itemSourcing });
  const location = place('TX13', { locationStoreroomNo: '000', transferQty: 3 });
  // Here the fallback applies: 000 has 3 saved and no source of its own. The source keeps
  // storeroom 010, so the reply matches it and no second request appears beside the changed 4.
  const source = linkSources([location], changed.itemSourcing.allRows).get(location);
  location.transferQty = 4;
  ask(changed, location, source);
  changed.takeReply({ itemSourcing });
  expect(changed.itemSourcing.allRows.map((each) => [each.locStoreroomNo, each.transferQty])).toEqual([
    ['010', 4],
  ]);
});

test('what is changed for one storeroom stays one request when a colleague asks the other for nothing', () => {
  const requests = ['000', '010'].map((locStoreroomNo) => ({
    requestTo: 'TX13',
    locStoreroomNo,
    transferQty: 2,
  }));
  const changed = OrderLine.read({ opQtyOrdered: 10, itemSourcing: requests });
  changed.itemSourcing.allRows[1]!.transferQty = 3;
  // The reply lacks 000, so 010 moves from second place to first. Matching has to go by storeroom,
  // not position, for the local 3 to stay with its request.
  changed.takeReply({ itemSourcing: requests.slice(1) });
  expect(changed.itemSourcing.allRows.map((each) => [each.locStoreroomNo, each.transferQty])).toEqual([
    ['010', 3],
  ]);
});

test('what is asked of one storeroom stands beside what a colleague has just asked of another', () => {
  const changed = OrderLine.read({ opQtyOrdered: 10, itemSourcing: [] });
  const location = place('TX13', { locationStoreroomNo: '010', qtyAvail: 9 });
  location.transferQty = 3;
  ask(changed, location);
  // The reply knows nothing of the new request for 010. It is kept, after the colleague's row,
  // because it differs in storeroom although the location is the same.
  changed.takeReply({ itemSourcing: [{ requestTo: 'TX13', locStoreroomNo: '000', transferQty: 6 }] });
  expect(changed.itemSourcing.allRows.map((each) => [each.locStoreroomNo, each.transferQty])).toEqual([
    ['000', 6],
    ['010', 3],
  ]);
});
