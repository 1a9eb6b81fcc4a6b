/*
 * Browser tests that play out what happens to a saving when a colleague changes it, or the line
 * breaks, while somebody signs, decides on, mails or saves it. Most of the fake servers answer
 * from variables of the test, so changing one between two calls stands for the colleague or the
 * broken line. The real workflow functions then run against mounted pages. What counts is which
 * requests went out and which notices were shown, so the order of changes, calls and checks within
 * a test matters.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setPages } from '../components/pages';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { mount } from '../foundation/testing/mount';
import { ItemDetail } from './item/item-detail';
import { PendingList } from './lists/item-lists';
import { Item } from './records/item';
import { save } from './save';
import { EmailReceipt } from './signing/email-receipt';
import { SignItem } from './signing/sign-item';
import { decide, openSigning, sign } from './workflow';

/**
 * A row as the server gives it, with text even for flags. `P` and `CAN_APPROVE` keep it open for a
 * decision. It has no price, so it comes to $0.00 wherever a test adds none.
 */
const saving = {
  VAS_CTL_NO: '7',
  TQ_LOC: 'TX13',
  CUSTOMER_NO: '100',
  CUST_APPROVED: 'P',
  CAN_APPROVE: 'true',
};

// A row holds the word for the title, the end of the operation's name, the changes that settle the
// step beforehand, and a function that opens the page. That function returns the act itself, so a
// test can change things between opening and acting, and can act repeatedly on the same page.
test.each([
  [
    'approved',
    'SetStatusForCostSavings',
    [{ CAN_APPROVE: 'false' }, { CUST_APPROVED: 'D' }],
    (item: Item) => {
      // No `seen` is handed over here: `decide` reads worth and words from the item at the moment
      // it is called, whereas the two pages below carry what was seen when they were opened.
      const page = mount(ItemDetail, { item, tqLoc: 'TX13', vasCtlNo: '7' });
      return () => decide(page, item, 'APPROVE', 'Fine');
    },
  ],
  [
    'signed',
    'Signature',
    [{ SIGNATURE_IMG_PATH: '/7.png', PRINT_SIGNATURE: 'Kim' }],
    (item: Item) => {
      const page = mount(SignItem, { item, seen: { worth: '$4,050.00', solution: '' } });
      page.getTxtName()!.setValue('Kim');
      page.getSignature()!.setValue('data:image/png;base64,AA==');
      return () => sign(page);
    },
  ],
  [
    'mailed',
    'CostSavingsEmail',
    // A receipt can be wanted again.
    [],
    (item: Item) => {
      const receipt = mount(EmailReceipt, { item, seen: { worth: '$4,050.00', solution: '' } });
      receipt.getTxtEmail()!.setValue('kim@lonestar.example');
      receipt.getTxtEmail()!.fire('action');
      return () => receipt.send();
    },
  ],
])('what a colleague has made of a saving is seen before it is %s', async (_, operation, settled, open) => {
  fakeSession();
  const notices = recordedNotices();
  // A failed answer comes first. As long as the latest state can't be had, the step has to stop
  // with one notice and send nothing.
  let theirs: object = new Response('', { status: 502 });
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('ViewCostSavingsDetail') ? theirs : { success: true },
  );
  const sentOf = () => sent.filter(({ name }) => name.endsWith(operation)).length;
  const item = Item.read({ ...saving, VAS_EXT_PRICE: '4050' });
  const act = open(item);
  // Nobody knows by now.
  await act();
  expect([sentOf(), notices.shown.length]).toEqual([0, 1]);
  theirs = { ...saving, VAS_EXT_PRICE: '40.50' };
  // Not awaited yet, so that the merge below lands between the start of the act and the server's
  // answer. The item then says $40.50 before the comparison is made; if the act compared with the
  // item instead of what was seen at the start, it would find no difference and go through.
  const acting = act();
  // Its page was about to renew itself, as somebody has just come back to it.
  item.mergeRow(theirs);
  await acting;
  expect([sentOf(), notices.shown.at(-1)]).toEqual([
    0,
    expect.stringContaining('$40.50 now, not to $4,050.00'),
  ]);
  // The new worth has been told by now and counts as seen, so this time the words alone are news.
  // They stop the act once more.
  theirs = { ...theirs, PROBLEM_SOLUTION: 'No warranty' };
  await act();
  expect([sentOf(), notices.shown.at(-1)]).toEqual([0, expect.stringContaining('“No warranty” now')]);
  // Nothing has changed since the last notice, so the same act now passes and sends its first
  // request.
  await act();
  expect(sentOf()).toBe(1);
  // The item is read before the change is added to `theirs`, so the page still believes that the
  // step is open. The act must learn otherwise from the server: the count stays at 1. The changes
  // add up from one round to the next.
  for (const each of settled) {
    const act = open(Item.read({ ...saving, ...theirs }));
    theirs = { ...theirs, ...each };
    await act();
    expect([sentOf(), notices.shown.at(-1)]).toEqual([1, expect.stringMatching(/already|any more/)]);
  }
});

// With `false` one answer is lost, but the look-up after it gets through and finds what has
// arrived. With `true` the line stays broken, so the look-up fails as well and the first try ends
// without an answer.
test.each([
  ['the server tells that they have arrived', false],
  ['they try again once the line is there again', true],
])(
  'a customer whose approval and signature get no answer signs and is offered the receipt where %s',
  async (_, breaks) => {
    fakeSession();
    const notices = recordedNotices();
    let now: object = saving;
    let isBroken = false;
    // The change is stored before the error is returned: the request has arrived, and merely its
    // answer is lost. Decision and signature add up in `now`, so later look-ups show both.
    const { names } = fakeServer(({ name }) => {
      if (isBroken) return new Error('lost');
      if (name.endsWith('ViewCostSavingsDetail')) return now;
      const decided = { CUST_APPROVED: 'A' };
      const signed = { SIGNATURE_IMG_PATH: '/7.png', PRINT_SIGNATURE: 'Kim' };
      now = { ...now, ...(name.endsWith('Signature') ? signed : decided) };
      isBroken = breaks;
      return new Error('lost');
    });
    const opened: SignItem[] = [];
    // Catches the signing page that `decide` opens after an approval, as the test goes on with
    // that very page.
    setPages({ addItemToTab: async (page: any) => void opened.push(await page) } as any);
    // Acts once, or twice where the line breaks. The notice about the missing answer is taken off
    // the list, so both cases can be compared with the same two notices at the end.
    const untilHeard = async (act: () => Promise<void>) => {
      await act();
      if (!breaks) return;
      expect(notices.shown.pop()).toContain('No Answer: ');
      isBroken = false;
      await act();
    };
    const item = Item.read(saving);
    const page = mount(ItemDetail, { item, tqLoc: 'TX13', vasCtlNo: '7' });
    await untilHeard(() => decide(page, item, 'APPROVE', 'Fine'));
    const [signing] = opened;
    signing!.getTxtName()!.setValue('Kim');
    signing!.getSignature()!.setValue('data:image/png;base64,AA==');
    await untilHeard(() => sign(signing!));
    expect(notices.shown).toEqual([
      expect.stringContaining('Please sign the cost savings'),
      expect.stringContaining('Request Receipt?'),
    ]);
    // One decision and one signature: the second try finds the first one at the server and doesn't
    // send it again.
    expect(names().filter((name) => /Status|Signature/.test(name))).toHaveLength(2);
  },
);

// `confirm` is the answer to every question, and the last value is the name that stands at the
// server in the end.
test.each([
  ['sends it again', true, 'Kim Lee'],
  ['leaves it at that', false, 'Kin'],
])(
  'whoever corrects a signature without an answer hears that it has arrived as it was, and %s',
  async (_, confirm, signed) => {
    fakeSession();
    // Where questions are confirmed, the receipt is opened too; it is ended at once, since nothing
    // here needs it.
    setPages({ addItemToTab: async (receipt: any) => (await receipt).end() } as any);
    const notices = recordedNotices({ confirm });
    let now = { ...saving, SIGNATURE_IMG_PATH: '', PRINT_SIGNATURE: '' };
    let isBroken = false;
    fakeServer(({ name, fields }) => {
      if (isBroken) return new Error('lost');
      if (name.endsWith('ViewCostSavingsDetail')) return now;
      // Has to be worked out before the name is stored in the next statement. For “Kin” the stored
      // name is still empty, so the line breaks; for “Kim Lee” it is “Kin”, so the answer comes
      // through.
      isBroken = !now.PRINT_SIGNATURE;
      now = { ...now, SIGNATURE_IMG_PATH: '/7.png', PRINT_SIGNATURE: fields.PRINTED_SIGNATURE! };
      return isBroken ? new Error('lost') : { success: true };
    });
    const page = mount(SignItem, { item: Item.read(saving), seen: { worth: '$0.00', solution: '' } });
    page.getSignature()!.setValue('data:image/png;base64,AA==');
    for (const name of ['Kin', 'Kim Lee']) {
      page.getTxtName()!.setValue(name);
      await sign(page);
      isBroken = false;
    }
    // Both cases end with the offer of a receipt: somebody who leaves the first signature as it is
    // goes on with it as if it had just been sent.
    expect([now.PRINT_SIGNATURE, ...notices.shown]).toEqual([
      signed,
      expect.stringContaining('No Answer: '),
      expect.stringContaining('without what you have changed since'),
      expect.stringContaining('Request Receipt?'),
    ]);
  },
);

test('a saving whose answer was lost is recorded once, and the next one that says the same is another', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  const rows: object[] = [];
  let isLost = true;
  let isBroken = false;
  fakeServer(({ name, fields }) => {
    if (isBroken) return new Error('network');
    if (!name.endsWith('CreateCostSavings')) return { rows };
    // Line ends come back in another form than they were sent, and the record must be recognised
    // as the same all the same.
    const PROBLEM_SOLUTION = fields.PROBLEM_SOLUTION!.replaceAll('\n', '\r\n');
    const made = { ...fields, PROBLEM_SOLUTION, VAS_CTL_NO: String(rows.length + 1) };
    rows.push(made);
    // While answers are lost, the line breaks too, so the look-up right after the creation can't
    // find the row and `save` gives `false`.
    isBroken = isLost;
    return isLost ? new Error('lost') : { success: true, ...made };
  });
  const record = () => {
    const item = new Item({ TQ_LOC: 'TX13', CUSTOMER_NO: '100', DATE_OF_SERVICE: new Date(2026, 0, 5) });
    return (item.set({ PROBLEM_SOLUTION: 'Sealed bearings\nNo more grease', VAS_EXT_PRICE: 3900 }), item);
  };
  const item = record();
  expect(await save(item)).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
  isBroken = false;
  // The elements are evaluated from left to right, so the number is read after the save. It is '1'
  // and there is still one row: the second save has found the first one's record.
  expect([await save(item), item.VAS_CTL_NO, rows.length]).toEqual([true, '1', 1]);
  isLost = false;
  const next = record();
  // The same words in a new `Item` make a row of their own, '2'. The count of notices stays at 1,
  // so nobody was asked whether it is a duplicate.
  expect([await save(next), next.VAS_CTL_NO, notices.shown.length]).toEqual([true, '2', 1]);
});

test('a customer signs no worth that has come only since they wanted to sign', async () => {
  fakeSession();
  const notices = recordedNotices();
  const theirs = { ...saving, VAS_EXT_PRICE: '40.50' };
  const { names } = fakeServer(() => ({ success: true, ...theirs }));
  const opened: SignItem[] = [];
  setPages({ addItemToTab: async (page: any) => void opened.push(await page) } as any);
  const item = Item.read({ ...saving, VAS_EXT_PRICE: '4050' });
  // What was seen is read before the signing page's code is loaded. The merge below comes during
  // that wait, so the page opens with $4,050.00 as seen although the item already says $40.50.
  const opening = openSigning(item);
  item.mergeRow(theirs);
  await opening;
  const [signing] = opened;
  signing!.getTxtName()!.setValue('Kim');
  signing!.getSignature()!.setValue('data:image/png;base64,AA==');
  await sign(signing!);
  // The one request is the look-up, so no signature went out. The notice has made $40.50 the worth
  // that was seen, and the next try passes.
  expect([names().length, notices.shown]).toEqual([1, [expect.stringContaining('not to $4,050.00')]]);
  await sign(signing!);
  expect(names().at(-1)).toContain('Signature');
  signing!.end();
});

test('nobody signs a saving that has just been recorded for what a colleague has corrected since', async () => {
  fakeSession();
  const notices = recordedNotices();
  const { names } = fakeServer(({ name }) =>
    name.endsWith('CreateCostSavings')
      ? { success: true, VAS_CTL_NO: '7' }
      : { success: true, ...saving, VAS_EXT_PRICE: '40.50' },
  );
  // This record was made here and not read from a row; it has its number from the answer to its
  // creation. The look-up must work for it just the same.
  const item = new Item({ TQ_LOC: 'TX13', CUSTOMER_NO: '100' });
  item.VAS_EXT_PRICE = 4050;
  expect(await save(item)).toBe(true);
  const page = mount(SignItem, { item, seen: { worth: '$4,050.00', solution: '' } });
  page.getTxtName()!.setValue('Kim');
  page.getSignature()!.setValue('data:image/png;base64,AA==');
  await sign(page);
  expect(notices.shown).toEqual([expect.stringContaining('$40.50 now, not to $4,050.00')]);
  expect(names().at(-1)).toContain('ViewCostSavingsDetail');
});

test('staff who come back to a saving see that the customer has signed it, and what a colleague has emptied', async () => {
  fakeSession();
  let more: object = { SUPPLIER_ASST_MFR_CTL_NO: '10', SUPPLIER_ASST_MFR_NAME: 'Halvorn' };
  fakeServer(() => ({ success: true, ...saving, ...more }));
  const page = mount(ItemDetail, { tqLoc: 'TX13', vasCtlNo: '7' });
  await expect.poll(() => page.el.textContent).toContain('Halvorn');
  // The supplier is missing from this answer altogether, so a field that a fresh row doesn't name
  // has to be emptied and not kept.
  more = { SIGNATURE_IMG_PATH: 'data:image/png;base64,AA==', PRINT_SIGNATURE: 'Kim' };
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => page.el.textContent).toContain('Kim');
  expect(page.el.textContent).not.toContain('Halvorn');
});

test('a saving that the customer approves meanwhile leaves the list of those that wait when staff come back', async () => {
  fakeSession();
  let CUST_APPROVED = 'P';
  fakeServer(({ name }) => {
    const now = { ...saving, CUST_APPROVED };
    return name.endsWith('Detail') ? { success: true, ...now } : { rows: CUST_APPROVED === 'P' ? [now] : [] };
  });
  const list = mount(PendingList, { height: 300, subject: { tqLoc: 'TX13' } });
  const page = mount(ItemDetail, { tqLoc: 'TX13', vasCtlNo: '7' });
  // Both must have loaded before the status changes. Otherwise the list might be empty from the
  // start, and the last check would prove nothing.
  await expect.poll(() => [list.getStore()!.count, !!page.getItem()]).toEqual([1, true]);
  CUST_APPROVED = 'A';
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => list.getStore()!.count).toBe(0);
});

// Each row has what the colleague did, what the server then says and a part of the notice. A
// reason, where there is one, follows the status in the notice.
test.each([
  ['signed', { SIGNATURE_IMG_PATH: '/7.png', PRINT_SIGNATURE: 'Kim' }, 'Kim has signed'],
  ['decided on', { CUST_APPROVED: 'A', CAN_UPDATE: 'false' }, 'decided on meanwhile'],
  ['out of reach', { CAN_UPDATE: 'false' }, 'sufficient access'],
  ['approved', { CUST_APPROVED: 'A' }, 'approved meanwhile.'],
  ['rejected', { CUST_APPROVED: 'D', CUST_REJ_REASON: 'No pumps.' }, 'rejected meanwhile. No pumps.'],
  ['asked about', { CUST_APPROVED: 'I', CUST_REJ_REASON: 'Which?' }, 'requested meanwhile. Which?'],
])(
  'a saving that was %s meanwhile is worth what it was until whoever changes it knows',
  async (_, more, told) => {
    fakeSession();
    const notices = recordedNotices();
    const { names } = fakeServer(() => ({ success: true, ...saving, ...more }));
    const item = Item.read({ ...saving, CAN_UPDATE: 'true', VAS_EXT_PRICE: '10' });
    item.VAS_EXT_PRICE = 5000;
    // The one request is the look-up: the new worth isn't sent until the notice has been shown.
    // Saving again then goes through and keeps 5000.
    expect([await save(item), notices.shown]).toEqual([false, [expect.stringContaining(told)]]);
    expect(names()).toHaveLength(1);
    expect([await save(item), item.VAS_EXT_PRICE]).toEqual([true, 5000]);
  },
);

test('how a saving was reached stays beside what a colleague has written about it meanwhile', async () => {
  fakeSession();
  const words = (PROBLEM_SOLUTION: string) => ({ ...saving, CAN_UPDATE: 'true', PROBLEM_SOLUTION });
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('ViewCostSavingsDetail') ? words('New seals\nLess oil') : { success: true },
  );
  const item = Item.read(words('New seals'));
  item.PROBLEM_SOLUTION = 'New seals\nFewer stops';
  // Both sides started from “New seals”. The colleague added “Less oil” and this item “Fewer
  // stops”; the result has the common line once, then theirs, then ours, and is saved without a
  // stop.
  expect([await save(item), item.PROBLEM_SOLUTION]).toEqual([true, 'New seals\nLess oil\nFewer stops']);
  expect(sent.at(-1)!.fields).toMatchObject({ PROBLEM_SOLUTION: item.PROBLEM_SOLUTION });
});

test('a wrong address, however long, can be taken from a receipt on a phone, too', async () => {
  fakeSession();
  const receipt = mount(EmailReceipt, { item: Item.read(saving), width: 400, height: 500 });
  receipt.getTxtEmail()!.setValue('bartholomew.featherstone@consolidated.example');
  await userEvent.click(page.getByRole('button', { name: 'Add' }));
  const remove = page.getByRole('button', { name: 'REMOVE' });
  await expect.element(remove).toBeVisible();
  // An element can count as visible and still lie beyond the edge of a narrow page, so its right
  // side is measured against the 400 pixels of the mount.
  expect(remove.element().getBoundingClientRect().right).toBeLessThanOrEqual(400);
});
