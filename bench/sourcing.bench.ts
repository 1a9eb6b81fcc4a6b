/*
 * Measures how long the list of source locations takes from the answer of 400 places to rows on
 * the screen, against the same number of rows built by hand. The list already stands empty in the
 * page when its time starts, as `waitingList` leaves it, and `fill` parses the answer, loads the
 * store and forces the layout. A first list, outside the race, tells how many rows get drawn, and
 * `byHand` then builds that many. Since every run uses up its list, the clearing after `byHand`
 * sets up the next one.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import { create } from '../src/foundation/component';
import { iconElement, loadIcons } from '../src/foundation/controls/icon';
import { formatNumber } from '../src/foundation/number';
import { settle } from '../src/foundation/reactive';
import type { PinnedLine } from '../src/cart/staff/line/pinned-line';
import { SourceLocations } from '../src/cart/staff/line/records/source-location';
import { SourceLocationList } from '../src/cart/staff/line/sourcing/source-location-list';
import { OrderLine } from '../src/cart/staff/order/order-line';
import { StaffOrder } from '../src/cart/staff/order/staff-order';
import { race, type Figure } from './bench';

/**
 * The single grid row is bound to the 700 pixels, so the list can't grow to the height of all its
 * places.
 */
const screen = () => {
  const el = document.createElement('div');
  el.style.cssText = 'display: grid; grid-template-rows: 100%; inline-size: 400px; block-size: 700px';
  document.body.append(el);
  return el;
};

/** What the server answers for a line: 400 places with all that is known of each. */
const answer = JSON.stringify({
  sourcingList: Array.from({ length: 400 }, (_, at) => {
    // Gives 320 places of type S, 20 of W and 60 of V.
    const [locationType, name] = at < 320 ? ['S', 'TX'] : at < 340 ? ['W', 'DC'] : ['V', '30'];
    // 7 and 400 share no factor, so every number comes up once but out of order, which leaves
    // sorting something to do: place 58 gets 406 % 400, TX006.
    const location = `${name}${String((at * 7) % 400).padStart(3, '0')}`;
    return {
      ...{ location, locationType, locationStoreroomNo: '000', locationTypeDescription: 'BRANCH' },
      ...{ qtyAvail: at % 50, transferQty: 0, purchaseQty: 0, unitCost: 12.5, corpTqCost: 12, scUnitCost: 0 },
      ...{
        transferAllowedFlag: 'Y',
        purchaseAllowedFlag: at % 2 ? 'Y' : 'N',
        excessFlag: at % 9 ? 'N' : 'Y',
      },
      ...{ requestType: 'T', requestForQuote: 'N', requestStatus: '', reqCtlNo: '', currencyType: 'USD' },
      ...{ lotTrackingFlag: 'N', shopFlag: 'N', stockOrderFlag: 'N', supplierConnectCapable: 'N' },
      BRANCH_INFO: {
        ...{ TQ_LOC: location, SHORT_NAME: 'HOUSTON', DIVISION: 'DV05', DIVISION_NAME: 'SOUTHWEST' },
        ...{
          SHIP_TO_ADDR1: '12 MILL RD',
          SHIP_TO_CITY: 'HOUSTON',
          SHIP_TO_STATE: 'TX',
          SHIP_TO_ZIP: '77001',
        },
        ...{ PHONE_NO: '7135550100', EMAIL_ADDRESS: 'HOUSTON@TORVEK.EXAMPLE', GEN_MANAGER: 'IDA MARLOWE' },
      },
    };
  }),
});

const lineItem = OrderLine.read({ itemNo: '1', opQtyOrdered: 10 });
/**
 * The cast lets these two members stand for a whole pinned line; a list that reads more of it
 * needs more here.
 */
const pinnedLine = { lineItem, orderData: StaffOrder.read({ tqLoc: 'TX13' }) } as PinnedLine;

/** The list as it stands while people wait for the answer. */
function waitingList() {
  const list = create(SourceLocationList, { pinnedLine, store: new SourceLocations() });
  screen().append(list.el);
  settle();
  // Lays out the empty list now, so that this isn't charged to `fill`.
  void list.el.offsetHeight;
  return list;
}

/** What the list does with the answer. */
function fill(list: SourceLocationList) {
  list.getStore()!.loadRawData(JSON.parse(answer).sourcingList);
  settle();
  void list.el.offsetHeight;
}

function element(tag: string, cls: string, ...children: (Node | string)[]) {
  const el = document.createElement(tag);
  el.className = cls;
  el.append(...children);
  return el;
}

/** Writes into the row of the answer, as long as the number may be asked for. */
function quantity(location: any, name: 'transferQty' | 'purchaseQty', isAllowed: boolean) {
  const input = document.createElement('input');
  // What may be asked for is the stock plus what is already requested. Place 50 has 50 % 50 = 0 of
  // it, so its fields are disabled even where the flag allows them.
  const most = location.qtyAvail + location.transferQty + location.purchaseQty;
  input.inputMode = 'decimal';
  input.autocomplete = 'off';
  input.value = formatNumber(location[name], { separators: true });
  input.disabled = !isAllowed || !most;
  input.oninput = () => {
    location[name] = Number(input.value) || 0;
  };
  // Formatting waits until the field is left, so it doesn't disturb the typing. Too high a number
  // is kept but marked: with 7 available, 8 is wrong and 7 isn't.
  input.onblur = () => {
    input.value = formatNumber(location[name], { separators: true });
    input.classList.toggle('wrong', location[name] > most);
  };
  input.onkeydown = ({ key }) => {
    if (key === 'Enter') input.blur();
  };
  return element('label', 'field', element('span', input.disabled ? 'box fixed' : 'box', input));
}

/** The same rows, without records, lists or fields: grouped, sorted, and only those in view. */
function byHand(count: number) {
  const all: any[] = JSON.parse(answer).sourcingList.filter((each: any) => each.BRANCH_INFO);
  // Going through the types in this order does the grouping. Comparing without a case for equals
  // is enough, as no location occurs twice.
  const sorted = ['S', 'W', 'V'].flatMap((type) =>
    all.filter((each) => each.locationType === type).sort((a, b) => (a.location < b.location ? -1 : 1)),
  );
  // Cut after sorting, so all 400 places are sorted however few are drawn.
  const rows = sorted.slice(0, count).map((location) => {
    const button = element('button', 'button bare code', location.location);
    if (location.excessFlag === 'Y') button.append(iconElement('excess'));
    button.onclick = () => alert(location.BRANCH_INFO.SHORT_NAME);
    const available = element('span', 'end', formatNumber(location.qtyAvail, { separators: true }));
    return element(
      'div',
      'row source',
      button,
      available,
      quantity(location, 'transferQty', location.transferAllowedFlag === 'Y'),
      quantity(location, 'purchaseQty', location.purchaseAllowedFlag === 'Y'),
    );
  });
  const el = screen();
  el.append(element('div', 'group', 'Branches'), ...rows);
  return el;
}

export async function run(): Promise<Figure[]> {
  // Done before anything is drawn, so that loading icons isn't part of a time.
  await loadIcons();
  let list = waitingList();
  fill(list);
  const shown = list.el.querySelectorAll('.row').length;
  if (shown < 10) throw new Error(`Only ${shown} places were drawn`);
  list.end();
  document.body.replaceChildren();
  // `ours` fills this list and ends it, and the clearing after `byHand` makes the next, so the two
  // have to take turns, beginning with `ours`.
  list = waitingList();
  const times = race(
    {
      // Both end with the rows laid out.
      ours: () => {
        fill(list);
        return () => {
          list.end();
          document.body.replaceChildren();
        };
      },
      byHand: () => {
        void byHand(shown).offsetHeight;
        return () => {
          // Emptying comes first; the other way round it would take the new list out of the page.
          document.body.replaceChildren();
          list = waitingList();
        };
      },
    },
    201,
  );
  return [
    { name: `${shown} rows of 400 places by hand`, value: times.byHand, unit: ' ms' },
    { name: 'from the answer to the same rows', value: times.ours, limit: times.byHand * 2, unit: ' ms' },
  ];
}
