/*
 * Compares drawing 25 transactions through the orders store and the transaction list with building
 * similar rows by hand. No server is asked: `replyText` derives the reply from the field
 * definitions of the order record, so a field added there is read here too. Both ways parse the
 * same text and end with a forced layout, and each returns the function that clears the page.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import { create } from '../src/foundation/component';
import { formatMoney } from '../src/foundation/number';
import { settle } from '../src/foundation/reactive';
import { toProperCase } from '../src/foundation/text';
import { Order } from '../src/orders/records/order';
import { Orders } from '../src/orders/records/stores';
import { TransactionList } from '../src/orders/transactions/transaction-list';
import { race, type Figure } from './bench';

/** As high as twenty-five rows: a phone shows five of them. */
const screen = () => {
  // 4000 pixels give each of 25 rows 160, so all of them are in view and have to be drawn.
  const el = document.createElement('div');
  el.style.cssText = 'display: grid; inline-size: 400px; block-size: 4000px';
  document.body.append(el);
  return el;
};

/**
 * Keyed by the type of a field. A type without a sample gives undefined, which JSON leaves out, so
 * a new type needs an entry.
 */
const samples: Readonly<Record<string, unknown>> = {
  string: 'GA03104882 ',
  number: 1453.2,
  flag: 'Y',
  date: '12/28/2026',
};

/** A reply in which every field of a transaction has a value, under the server's name. */
const replyText = () => {
  // Leaves out the fields of type auto and the id, which the reply isn't to carry.
  const stored = Order.fields.filter(({ type, name }) => type !== 'auto' && name !== 'id');
  const row = Object.fromEntries(
    stored.map(({ name, type, mapping }) => [(mapping as string | undefined) ?? name, samples[type]]),
  );
  // The values after the spread replace the samples of the same name. The numbers run on from
  // 4472106, so no two orders share one.
  const orders = Array.from({ length: 25 }, (_, index) => ({
    ...row,
    ORDER_CTL_NO: String(4_472_106 + index),
    ORDER_TYPE_CD: 'O',
    T_PO_STATUS: 'OP',
    CUSTOMER_NAME: 'LARKFIELD PAPER CO',
  }));
  return JSON.stringify({ orders, orders_count: 60 });
};

function ours(text: string) {
  // The rows come from the text alone: the store mustn't load by itself, and it is filled before
  // the list is made.
  const store = new Orders({ autoLoad: false });
  store.loadRawData(JSON.parse(text).orders);
  const list = create(TransactionList, { asked: { orderTypeCd: 'O', tqLoc: 'TX13' }, store });
  screen().append(list.el);
  settle();
  list.getRows()!.refresh(false);
  return list;
}

function element(cls: string, ...children: (Node | string)[]) {
  const el = document.createElement('span');
  el.className = cls;
  el.append(...children);
  return el;
}

/**
 * An empty label still leaves its space before the value.
 */
const labelled = (label: string, value: string) => element('', `${label} `, element('code', value));

/** The same rows, without records, lists or templates. */
function byHand(text: string) {
  // The control number is trimmed before the serial is joined to it, because the sample text ends
  // in a space.
  const rows = JSON.parse(text).orders.map((order: any) => {
    const row = document.createElement('div');
    row.className = 'row top';
    row.tabIndex = 0;
    row.append(
      element(
        'main',
        element('name', 'ORDER - ', element('code', `OCN ${order.ORDER_CTL_NO}`)),
        element('amount', formatMoney(order.EXTENDED_PRICE_ALL)),
        element('', toProperCase(order.CUSTOMER_NAME), ' - ', element('code', order.CUSTOMER_NO)),
        element(
          'more',
          labelled('PO#', order.CUST_PO_NO),
          labelled('', order.MFG_PART_NO),
          labelled('TQNO', order.T_MFR_CTL_NO.trim() + order.GROUP_SERIAL),
          labelled('Item No', order.ITEM_NO),
        ),
        element(
          'sum small',
          element('', `Line ${order.ORDER_LINE_NO} - Qty ${order.OPEN_QTY}`),
          element('end', `Due Date: ${order.DUE_DATE}`),
        ),
      ),
    );
    return row;
  });
  const el = screen();
  el.append(...rows);
  return el;
}

export async function run(): Promise<Figure[]> {
  // Made once before the race, so building the reply is in neither time.
  const text = replyText();
  let shown = 0;
  const times = race(
    {
      // Both end with the rows laid out.
      ours: () => {
        const made = ours(text);
        void made.el.offsetHeight;
        // Counted after the layout and kept outside the race, for the check that follows it.
        shown = made.el.querySelectorAll('.row').length;
        return () => {
          made.end();
          document.body.replaceChildren();
        };
      },
      byHand: () => {
        void byHand(text).offsetHeight;
        return () => document.body.replaceChildren();
      },
    },
    501,
  );
  // Fewer rows would make the comparison with 25 built by hand meaningless, so the run fails
  // instead of giving a figure.
  if (shown < 25) throw new Error(`Only ${shown} transactions were drawn`);
  return [
    { name: 'from the answer to 25 transactions', value: times.ours, limit: times.byHand * 2, unit: ' ms' },
  ];
}
