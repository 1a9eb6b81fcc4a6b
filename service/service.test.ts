/*
 * Runs the practice service behind a real HTTP server and talks to it as a browser would, with
 * cookies, tokens and form bodies. One server serves the whole file; what keeps the tests apart is
 * the world name that each browser sends in a header. Sign-in, rights, lists, passwords, notebooks
 * and files are checked through ordinary calls. Separate control requests bring about what a
 * client can't cause by itself, such as an expired session or a lost reply.
 */
import { constants, createPublicKey, publicEncrypt } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from './company/users.ts';
import { practice } from './service.ts';
import { stayOnABusyDay } from './testing.ts';

let server: Server;
let address: string;

beforeAll(async () => {
  const answer = practice();
  server = createServer((request, response) => void answer(request, response));
  // Port 0 lets the system choose a free one, so the address can be put together only after the
  // server listens.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/torvek3`;
});

afterAll(async () => {
  // Connections that fetch keeps open would otherwise hold up the close that follows.
  server.closeAllConnections();
  await new Promise((closed) => server.close(closed));
});

/**
 * Counts up whenever a browser is made without a name, so that no two of these share a company.
 * Passing a name joins an existing one.
 */
let worlds = 0;

/** A browser with a company of its own, which keeps its cookie and the latest token. */
function browser(world = `test-${(worlds += 1)}`) {
  let cookie = '';
  let token = '';
  // Takes a body of any kind and leaves the content type to fetch, which derives it from the form.
  // The cookie is read anew at each request.
  const post = (path: string, body?: BodyInit, signal?: AbortSignal) =>
    fetch(address + path, { method: 'POST', body, signal, headers: { practice: world, cookie } });

  const call = async (name: string, params: Record<string, string> = {}, signal?: AbortSignal) => {
    const response = await post(`/tqm/json/${name}`, new URLSearchParams(params), signal);
    // Keeps the name and value and drops the attributes after the first semicolon. A reply without
    // a cookie leaves the old one in place.
    cookie = response.headers.get('set-cookie')?.split(';')[0] ?? cookie;
    const reply = await response.json();
    // Refusals are read as well, so a refused call can bring the token with which the next one
    // succeeds.
    token = reply.CSRF_AUTH_TOKEN ?? token;
    return reply;
  };
  return {
    world,
    post,
    call,
    signIn: (username: string, password = SAMPLE_PASSWORD) =>
      call('authentication.login', { username, password }),
    // Goes past "call", so a control request changes neither the cookie nor the token kept here.
    // That lets the server's side of a session change while the browser still holds the old one.
    control: async (name: string, fields: Record<string, string> = {}) =>
      (await post(`/practice/${name}?${new URLSearchParams(fields)}`)).json(),
    // Puts in the token known at this moment. Parameters prepared before a new token arrives keep
    // the old one.
    withToken: (params: Record<string, string>) => ({ ...params, CSRF_AUTH_TOKEN: token }),
    token: () => token,
  };
}

const code = (reply: { errors?: { reason_code: number } }) => reply.errors?.reason_code;

describe('signing in', () => {
  // Undefined means that the sign-in succeeds. A wrong password and an empty form give the same
  // code, and small letters do for the user name.
  test.each([
    ['sales', SAMPLE_PASSWORD, undefined],
    ['sales', 'wrong', 4],
    ['', '', 4],
    ['expired', SAMPLE_PASSWORD, 1],
    ['expired@lonestar.example', SAMPLE_PASSWORD, 2],
    ['SUSPENDED', SAMPLE_PASSWORD, 3],
    ['elsewhere', SAMPLE_PASSWORD, 90010],
  ])('%s with %s gives %s', async (name, password, expected) => {
    expect(code(await browser().signIn(name, password))).toBe(expected);
  });

  test('tells staff their location, rights and the part of the tree that they reach', async () => {
    const { user, sessionId } = await browser().signIn('MANAGER');
    expect(sessionId).toBeTruthy();
    expect(user.attribute.ROZODAVA_VEZUZU).toMatchObject({ BRANCH_CODE: 'TX13', REGION_TQ_LOC: 'RG13' });
    expect(user.accessControl).toMatchObject({ USERID: 'MANAGER', OP_ORDER_ENTRY_UPD: 'Y' });

    const nodes: { id: string; hasRollupAccess: boolean; hasRealmAccess: boolean }[] = [];
    // Flattens the tree so that a node can be looked up by its id at any depth.
    const walk = (items: typeof user.rolluptree) => {
      for (const node of items) {
        nodes.push(node);
        walk(node.items);
      }
    };
    walk(user.rolluptree);
    const node = (id: string) => nodes.find((each) => each.id === id);
    // Four degrees of reach: EXEC is shown but closed, TX13 can be summed up, TX01 can be entered
    // but not summed up, and TX14 doesn't appear. The test of changing locations relies on the
    // last two.
    expect(node('EXEC')).toMatchObject({ hasRollupAccess: false, hasRealmAccess: false });
    expect(node('TX13')).toMatchObject({ hasRollupAccess: true });
    expect(node('TX01')).toMatchObject({ hasRollupAccess: false, hasRealmAccess: true });
    expect(node('TX14')).toBeUndefined();
  });

  test('is not undone by a call that was sent before its reply came', async () => {
    // A cookie in such a late reply would replace the one that the sign-in had just set.
    const late = await browser().post('/tqm/json/Lists.Countries');
    expect(late.headers.get('set-cookie')).toBeNull();
  });

  test('ends on both sides when it should', async () => {
    const { call, signIn, control } = browser();
    await signIn('SALES');
    expect(await call('tqMobileLog.checkStatus')).toMatchObject({ user: { logged_in: true } });
    // Ends the session on the server while the browser goes on sending its cookie.
    await control('expire');
    expect(code(await call('ValidCodesList.CarrierCodes'))).toBe(90001);
    expect(await call('tqMobileLog.checkStatus')).toMatchObject({
      success: true,
      user: { logged_in: false },
    });
    // The call refused a moment ago works now without a new sign-in: the end of a session is
    // reported, then the visitor counts as signed out. Notifications, asked for after the logout
    // below, do need a user.
    expect((await call('ValidCodesList.CarrierCodes')).rows_count).toBeGreaterThan(3);
    await signIn('SALES');
    await call('authentication.logout');
    expect(code(await call('TorvekMobileNotification.Notifications'))).toBe(90001);
  });
});

test('a location brings its own rights, and only those of the user can be chosen', async () => {
  const { call, signIn } = browser();
  await signIn('MANAGER');
  const note = {
    notebook_Source: 'OCN',
    keyCtlNo: '1',
    keyLineNo: '0',
    notebook_Action: 'Add',
    notebook_Text: 'x',
  };
  expect(await call('Notebook.NotebookUpdate', note)).toEqual({ success: true });

  // The rights in the reply replace those of the home branch. TX01 allows this user to look but
  // not to change, so the note accepted above is now refused.
  const visit = await call('tqMobileRollup.changeLocation', { change_to_tq_loc: 'TX01' });
  expect(visit.accessControl).toHaveProperty('OP_ORDER_ENTRY_INQ');
  expect(visit.accessControl).not.toHaveProperty('OP_ORDER_ENTRY_UPD');
  expect(code(await call('Notebook.NotebookUpdate', note))).toBe(90002);
  // The name is written with other capitals than above and is known in both forms. TX14 is outside
  // this user's reach.
  expect(code(await call('TqMobileRollup.ChangeLocation', { change_to_tq_loc: 'TX14' }))).toBe(90002);
});

test('calls that the real servers would refuse are refused', async () => {
  const { call, signIn, post, control, withToken } = browser();
  // Capitals count in this name: "users.PublicKey", which the password tests use, is known, and
  // this one isn't.
  expect((await post('/tqm/json/Users.PublicKey')).status).toBe(404);
  // The same search gives 90001 before anyone has signed in and 90002 below, for a user who lacks
  // the right to it.
  expect(code(await call('TorvekMobileCustomer.Search', { query: 'mill' }))).toBe(90001);

  await signIn('buyer@lonestar.example');
  expect(code(await call('TorvekMobileCustomer.Search', { query: 'mill' }))).toBe(90002);
  const cards = { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' };
  expect((await call('CheckoutMain.ChargeCards', withToken(cards))).rows).toHaveLength(3);
  // A missing customer number has a code of its own, different from that for another customer's
  // account.
  expect(code(await call('CheckoutMain.ChargeCards', withToken({ TQ_LOC: 'TX13' })))).toBe(10000);
  expect(code(await call('CheckoutMain.ChargeCards', withToken({ ...cards, CUSTOMER_NO: '10000500' })))).toBe(
    90002,
  );

  // The same user in another world holds a token that is good there and worthless here.
  const stranger = browser();
  await stranger.signIn('buyer@lonestar.example');
  const foreign = await call('CheckoutMain.ChargeCards', stranger.withToken(cards));
  expect(foreign.errors).toMatchObject({
    reason_code: -1,
    reason: expect.stringContaining('timed-out your session'),
  });
  await control('renew-token');
  // The kept token is out of date, so this call fails, but its reply brings the new one. The same
  // line again then succeeds, because withToken reads the token afresh.
  expect(code(await call('CheckoutMain.ChargeCards', withToken(cards)))).toBe(-1);
  expect(code(await call('CheckoutMain.ChargeCards', withToken(cards)))).toBeUndefined();
});

test('lists are sorted, filtered and cut into pages', async () => {
  stayOnABusyDay();
  const { call, signIn } = browser();
  await signIn('EXECUTIVE');
  // Sort order and filter travel as JSON text inside an ordinary form field.
  const sort = JSON.stringify([{ property: 'SALES_YTD', direction: 'DESC' }]);
  const filter = JSON.stringify([{ property: 'SALES_YTD', value: 100, operator: '>=' }]);
  const params = { query: 'steel', tqLoc: 'EXEC', sort, filter, limit: '10' };
  const first = await call('TorvekMobileCustomer.Search', { ...params, page: '1' });
  const second = await call('TorvekMobileCustomer.Search', { ...params, page: '2', start: '10' });
  // Both pages are joined before the order is checked, which also covers the step from the tenth
  // row to the eleventh.
  const sales = [...first.rows, ...second.rows].map((row) => row.SALES_YTD);
  expect(sales).toHaveLength(20);
  expect(sales).toEqual(sales.toSorted((a, b) => b - a));
  // The count covers what was found, not just the ten rows sent.
  expect(first.rows_count).toBeGreaterThan(20);
});

describe('passwords and accounts', () => {
  /** As a page does it: a key from modulus and exponent, PKCS #1 v1.5 padding. */
  async function encrypt({ call }: ReturnType<typeof browser>, text: string): Promise<string> {
    const { keyMod, keyExp } = await call('users.PublicKey');
    // The key arrives as hexadecimal text, while a JWK wants the same bytes in base64url.
    const [n, e] = [keyMod, keyExp].map((hex) => Buffer.from(hex, 'hex').toString('base64url'));
    const key = createPublicKey({ key: { kty: 'RSA', n, e }, format: 'jwk' });
    return publicEncrypt({ key, padding: constants.RSA_PKCS1_PADDING }, Buffer.from(text)).toString('base64');
  }

  // The proof is the old password, or empty once a mailed link has been opened. The new password
  // is encrypted twice, and the random padding makes the two texts differ, so they can be compared
  // only after decryption.
  const change = async (
    visitor: ReturnType<typeof browser>,
    password: string,
    proof: string,
    username: string,
  ) =>
    visitor.call('authentication.resetPassword', {
      username,
      password: proof,
      NEW_ENCRYPTED_PASSWORD: await encrypt(visitor, password),
      encryptedPasswordConfirm: await encrypt(visitor, password),
    });

  test('an expired password is changed with the old one, or through the link that was sent', async () => {
    const name = 'EXPIRED@lonestar.example';
    const visitor = browser();
    // The first attempt fails on the old password, the second on a new one that is too short.
    // Neither may use up the chance for the third.
    expect(await change(visitor, 'Newpass1', 'wrong', name)).toMatchObject({ success: false });
    expect(await change(visitor, 'short', SAMPLE_PASSWORD, name)).toMatchObject({ success: false });
    expect(await change(visitor, 'Newpass1', SAMPLE_PASSWORD, name)).toMatchObject({ success: true });
    expect(await visitor.signIn(name, 'Newpass1')).toHaveProperty('userInfo');

    await visitor.call('authentication.forgotPassword', { USERNAME: name });
    const { mail } = await visitor.control('mail');
    // The token is the last part of the link, with which the newest mail ends.
    const token = mail.at(-1).text.split('/').at(-1);
    // Opening the link is what permits a change without the old password, so it has to come first.
    // It permits one: Newpass2 is accepted, Newpass3 is refused, and the token is spent.
    expect(await visitor.call('authentication.forgotPasswordLink', { token })).toMatchObject({
      success: true,
    });
    expect(await change(visitor, 'Newpass2', '', name)).toMatchObject({ success: true });
    expect(await change(visitor, 'Newpass3', '', name)).toMatchObject({ success: false });
    expect(await visitor.call('authentication.forgotPasswordLink', { token })).toMatchObject({
      error: 'TokenError',
    });
  });

  test('who registers can sign in, linked to an existing account or not', async () => {
    const visitor = browser();
    const secret = {
      ENCRYPTED_PASSWORD: await encrypt(visitor, 'Secret12'),
      agreeToTermsAndConditions: 'true',
    };
    const form = {
      ...secret,
      encryptedPasswordConfirm: await encrypt(visitor, 'Secret12'),
      contactName: 'Ann',
    };
    const register = (more: Record<string, string>) =>
      visitor.call('registration.registerNewUser', { ...form, ...more });

    // The account must exist at the branch named, so the same number with TX13 fails. The branch
    // may be written in small letters and comes back as TX14.
    const linked = {
      USERNAME: 'ann@x.example',
      hasTorvekAccount: 'true',
      tqLoc: 'tx14',
      customerNo: '10000200',
    };
    expect(await register({ ...linked, tqLoc: 'TX13' })).toMatchObject({ success: false });
    expect(await register(linked)).toMatchObject({ success: true });
    // The name was taken by the registration just before.
    expect((await register(linked)).errormsg).toContain('Username/Email Address not valid.');
    expect((await visitor.signIn('ANN@X.EXAMPLE', 'Secret12')).userInfo.branchNum).toBe('TX14');

    // Without an account to link to, the new user is placed at branch EB99.
    await register({ USERNAME: 'bob@x.example', hasTorvekAccount: 'false' });
    expect((await visitor.signIn('bob@x.example', 'Secret12')).userInfo.branchNum).toBe('EB99');
  });
});

test('a customer switches among the own accounts only', async () => {
  const { call, signIn } = browser();
  const { userInfo } = await signIn('plants@lonestar.example');
  expect(userInfo.customerList).toHaveLength(4);
  // An entry starts with the branch and the customer number. The third has index 2, which is the
  // defaultCustomerNum sent along.
  const [branchNum, customerNum] = userInfo.customerList[2];
  const switched = await call('authentication.switch', { branchNum, customerNum, defaultCustomerNum: '2' });
  // The angle brackets and the ampersand must come back as plain characters, not as entities.
  expect(switched.userInfo).toMatchObject({
    customerNum,
    branchNum,
    customerName: 'Smith <Sons> & Daughters',
  });
  // Position 0 exists in the user's own list, but the account named with it isn't in that list.
  const foreign = { branchNum: 'TX13', customerNum: '10000500', defaultCustomerNum: '0' };
  expect(code(await call('authentication.switch', foreign))).toBe(90002);
});

test('a customer’s notebook is saved over the text that was read, and deleted at any time', async () => {
  const { call, signIn } = browser();
  await signIn('SALES');
  const place = { tqLoc: 'TX13', customerNo: '10000101' };
  const read = async () => (await call('Notebook.CustomerNotebook', place)).rows;
  const update = async (action: string, time: string) =>
    (
      await call('Notebook.CustomerNotebookUpdate', {
        ...place,
        customerNotebook_Action: action,
        customerNotebook_Text: action === 'Save' ? 'Gate 4' : '',
        customerNotebook_LastUpdTmstmp: time,
      })
    ).success;
  const [{ LAST_UPD_TMSTMP: time }] = await read();
  // Both saves carry the time that was read. The first one changes the notebook, so for the second
  // that time is out of date and the save is refused instead of overwriting newer text.
  expect([await update('Save', time), await update('Save', time)]).toEqual([true, false]);
  expect((await read())[0].LINE_TEXT).toBe('Gate 4');
  // This time was never read from the notebook, yet the delete goes through, since deleting
  // doesn't compare it.
  expect(await update('Delete', '2026-03-05 14:07:00.123')).toBe(true);
  expect(await read()).toEqual([]);
});

describe('faults', () => {
  const available = 'authentication.isAvailable';

  test('fail for the calls, the operation and the browser that they are meant for', async () => {
    const [one, other] = [browser(), browser()];
    // Two failures are ordered. Another operation and another browser don't notice them, and the
    // third call succeeds again.
    await one.control('fail', { operation: available, code: '5', times: '2' });
    expect(await one.call('users.PublicKey')).toMatchObject({ success: true });
    expect(await other.call(available)).toMatchObject({ success: true });
    expect([code(await one.call(available)), code(await one.call(available))]).toEqual([5, 5]);
    expect(await one.call(available)).toMatchObject({ success: true });
    expect(await one.control('fail', { operation: 'no.such' })).toMatchObject({ success: false });
  });

  test('break, delay and turn round replies', async () => {
    const { call, control, signIn } = browser();
    await signIn('SALES');
    const note = { notebook_Source: 'OCN', keyCtlNo: '9', keyLineNo: '0' };
    const count = async () => (await call('Notebook.Notebooks', note)).rows_count;
    const before = await count();
    // The note is stored but its reply breaks off, so the caller sees an error although the count
    // goes up by one. Sending it again would store it twice.
    await control('lost', { operation: 'Notebook.NotebookUpdate' });
    await expect(call('Notebook.NotebookUpdate', { ...note, notebook_Action: 'Add' })).rejects.toThrow(
      'terminated',
    );
    expect(await count()).toBe(before + 1);

    await control('silent', { operation: available });
    // No reply comes at all, so it is the caller's own time limit that ends the wait.
    await expect(call(available, {}, AbortSignal.timeout(100))).rejects.toThrow('aborted');

    await control('reversed', { operation: available, times: '3' });
    const order: number[] = [];
    const answered: Promise<unknown>[] = [];
    for (const number of [0, 1, 2]) {
      // Listening starts before the call is sent, or the request could be missed. Waiting for each
      // to arrive fixes the order 0, 1, 2; waiting for its reply instead would hang, as the first
      // reply comes last.
      const arrival = once(server, 'request');
      answered.push(call(available).then(() => order.push(number)));
      await arrival;
    }
    await Promise.all(answered);
    expect(order).toEqual([2, 1, 0]);
  });
});

test('the company is the same at every start, and again after a reset', async () => {
  const [one, other] = [browser(), browser()];
  const search = { query: '1000', tqLoc: 'EXEC' };
  // Signs in each time, which the last use needs because the reset comes before it.
  const found = async ({ signIn, call }: ReturnType<typeof browser>) => {
    await signIn('EXECUTIVE');
    return call('TorvekMobileCustomer.Search', search);
  };
  const customers = await found(one);
  expect(customers.rows[0]).toMatchObject({ CUSTOMER_NAME: 'LONE STAR PAPER COMPANY', TQ_LOC: 'TX13' });
  expect(await found(other)).toEqual(customers);
  await one.control('reset');
  expect(await found(one)).toEqual(customers);
});

test('each file of a saving can be opened, and of two with one name only one is removed', async () => {
  const { call, post, signIn } = browser();
  await signIn('SALES');
  const { rows: found } = await call('TorvekMobileCostSavings.CostSavingsList', { TQ_LOC: 'TX13' });
  const saving = { TQ_LOC: 'TX13', VAS_CTL_NO: found[0].VAS_CTL_NO };
  // Both files get the same name and differ in content alone, so a mix-up shows in the text.
  const file = (text: string) => ({
    USER_FILE: 'scan.txt',
    CONTENT_TYPE: 'text/plain',
    FILE_DATA: btoa(text),
  });
  const change = (how: string, files: object[]) =>
    call(`TorvekMobileCostSavings.${how}`, { ...saving, ATTACHMENTS: JSON.stringify(files) });
  const { ATTACHMENTS } = await change('AddAttachments', [file('first'), file('second')]);
  // FILE_NAME starts with /torvek3, which the address already contains.
  const open = async (path: string) => (await post(path.replace('/torvek3', ''))).text();
  const texts = await Promise.all(ATTACHMENTS.map((each: { FILE_NAME: string }) => open(each.FILE_NAME)));
  expect(texts).toEqual(['first', 'second']);
  // As USER_FILE is the same for both, the removal has to go by something else in the entry.
  await change('RemoveAttachments', [ATTACHMENTS[0]]);
  const kept = await call('TorvekMobileCostSavings.ViewCostSavingsDetail', saving);
  expect(kept.ATTACHMENTS).toEqual([ATTACHMENTS[1]]);
});

test('a file comes back as it was attached, to those who are signed in', async () => {
  const { call, post, signIn, world } = browser();
  await signIn('SALES');
  const form = new FormData();
  form.set('ctlNo', '77');
  form.set('entity', 'OCN');
  // Quotes, spaces and angle brackets in the name test its way through form, list and query. The
  // letters beyond ASCII test that the content's bytes stay as they are.
  form.set('file', new File(['<b>Größe</b>'], 'it\'s 5" <big>.html', { type: 'text/html' }));
  expect(await (await post('/tqm/json/Attachment.AttachFile', form)).json()).toEqual({ success: true });

  const { rows } = await call('Attachment.AttachmentList', { ctlNo: '77', entity: 'OCN' });
  const query = new URLSearchParams({ FILE_PREFIX: rows[0].FILE_PREFIX, FILE_NAME: rows[0].USER_FILE });
  const download = await post(`/DownloadAttachment/x?${query}`);
  // Sent as an attachment, the HTML is saved by a browser and not shown as a page.
  expect(download.headers.get('content-disposition')).toMatch(/^attachment/);
  expect(await download.text()).toBe('<b>Größe</b>');
  // This browser shares the world, so the file exists there, but it has no session. It gets the
  // answer for a file that isn't there.
  expect((await browser(world).post(`/DownloadAttachment/x?${query}`)).status).toBe(404);
});
