/*
 * Puts files through the attachments form and the attachment manager in a browser, against a fake
 * server. The server set up before each test answers requests for the list with `rows` and others
 * with `answer`, so a test plays the server's part by changing these two before it acts; some
 * tests start a server of their own instead. Uploads, reloads and questions take time, so the
 * tests mostly poll the form's store, the notices or the requests that were sent.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { mount } from '../../foundation/testing/mount';
import { requestQueue } from '../../data/request/request-queue';
import { signIn } from '../../data/session/current';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../data/request/testing';
import { Attachment } from '../../data/common/attachment';
import { AttachmentManager } from './attachment-manager';
import { AttachmentsForm } from './attachments-form';

/**
 * The fake server keeps nothing it receives: a test that wants an uploaded file listed has to add
 * it here.
 */
let rows = [{ USER_FILE: 'Pump.pdf', FILE_PREFIX: '7' }];
/**
 * Null means plain success. A test may put a refusal here, a `Response` with an error status, or a
 * promise that is still open.
 */
let answer: unknown = null;
let server: ReturnType<typeof fakeServer>;

beforeEach(() => {
  answer = null;
  rows = [{ USER_FILE: 'Pump.pdf', FILE_PREFIX: '7' }];
  // Reads both variables at the time of a request, so a later assignment counts from the next one
  // on.
  server = fakeServer(({ name }: Sent) =>
    name === 'Attachment.AttachmentList' ? { rows } : (answer ?? { success: true }),
  );
});

/**
 * Kept from before a test replaces the global `File`, as `choose` must go on making real ones.
 */
const PageFile = File;
/**
 * Acts as the file dialog would. A `DataTransfer` supplies the `FileList`, and `change` is
 * dispatched by hand because setting `files` doesn't fire it. With `lastModified` fixed, the same
 * name and text make the same file again.
 */
const choose = (form: AttachmentsForm, name: string, text = 'abc') => {
  const files = new DataTransfer();
  files.items.add(new PageFile([text], name, { type: 'text/plain', lastModified: 1 }));
  const { input } = form.getBtnAddAttachment()!;
  input.files = files.files;
  input.dispatchEvent(new Event('change'));
};
const names = (form: AttachmentsForm) => form.getStore()!.rows.map((each) => each.USER_FILE);

test('files go to the server at once, and what it refuses is told', async () => {
  fakeSession();
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', tqLoc: 'TX13', height: 500 });
  await expect.poll(() => names(form)).toEqual(['Pump.pdf']);

  // The time has six digits after the second, more than a `Date` can hold. The removal at the end
  // must send them back unchanged.
  const seal = { USER_FILE: 'Seal.txt', FILE_PREFIX: '8', CREATION_TMSTMP: '2026-05-31 15:41:24.823456' };
  rows = [...rows, seal];
  choose(form, 'Seal.txt');
  await expect.poll(() => names(form)).toEqual(['Pump.pdf', 'Seal.txt']);
  const sent = server.sent.find(({ name }) => name === 'Attachment.AttachFile')!;
  expect(sent.fields).toMatchObject({ ctlNo: '4471820', entity: 'order', tqLoc: 'TX13' });
  expect((sent.init.body as FormData).get('file')).toBeInstanceOf(File);

  // The form repeats the server's reason only for the general error code; for others it has
  // sentences of its own.
  answer = { errors: { reason_code: 10000, reason: 'The file is too large.' } };
  choose(form, 'Huge.txt');
  await userEvent.click(page.getByRole('button', { name: 'OK' }));
  await expect.element(page.getByText('The file is too large.')).not.toBeInTheDocument();

  const notices = recordedNotices();
  // An upload without a clear answer is looked up in the list. Belt.txt is found there and counts
  // as arrived; Lost.txt isn't, so the person reads that it may have arrived.
  answer = new Response('', { status: 504 });
  rows = [...rows, { USER_FILE: 'Belt.txt', FILE_PREFIX: '9' }];
  choose(form, 'Belt.txt');
  await expect.poll(() => names(form)).toEqual(['Pump.pdf', 'Seal.txt', 'Belt.txt']);
  choose(form, 'Lost.txt');
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('The file may have arrived')]);

  answer = null;
  // `nth` counts from 0, so this is the button of Seal.txt.
  await userEvent.click(page.getByRole('button', { name: 'REMOVE' }).nth(1));
  // Not before: the list may be loading once more.
  rows = rows.slice(0, 1);
  await userEvent.click(page.getByRole('button', { name: 'Yes' }));
  await expect.poll(() => names(form)).toEqual(['Pump.pdf']);
  const removed = server.sent.find(({ name }) => name === 'Attachment.Delete')!;
  expect(JSON.parse(removed.fields.recordsToDelete!)).toMatchObject([seal]);
});

test('nobody reads that a file has failed which they didn’t send again, or which they left behind', async () => {
  const session = fakeSession();
  recordedNotices({ confirm: false });
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', tqLoc: 'TX13', height: 500 });
  const sent = () => server.names().filter((name) => name === 'Attachment.AttachFile').length;
  const failed = page.getByText('There was a problem uploading the file to the server.');
  // Nobody knows whether it has arrived.
  await expect.poll(() => names(form)).toHaveLength(1);
  // From here on the list's answer has no rows, so it can't settle whether the file has arrived.
  rows = null!;
  answer = new Response('', { status: 504 });
  choose(form, 'Belt.txt');
  await expect.poll(sent).toBe(1);
  // Gives the first upload time to end without an answer before the same file is chosen again.
  await new Promise((later) => setTimeout(later, 100));
  choose(form, 'Belt.txt');
  await new Promise((later) => setTimeout(later, 300));
  // The second choice leads to a question, which `confirm: false` declines: one upload was sent,
  // and no failure is shown.
  expect([sent(), failed.query()]).toEqual([1, null]);
  answer = { errors: { reason_code: 90001 } };
  choose(form, 'Seal.txt');
  await expect.poll(() => session.expiries).toHaveLength(1);
  // The person is gone before the upload has ended. Its failure is then for nobody, and the next
  // person mustn't see it.
  session.person = null;
  requestQueue.clear();
  // That something doesn't appear can't be polled for, so the test waits a while and then looks.
  await new Promise((later) => setTimeout(later, 300));
  expect(failed.query()).toBe(null);
});

test('an earlier file isn’t taken for the next one of its name that got no answer where the list hadn’t come', async () => {
  fakeSession();
  const { shown } = recordedNotices();
  // The list fails until an upload has been tried and then shows Pump.pdf, the earlier file. The
  // upload itself gets no answer.
  let isReached = false;
  fakeServer(({ name }) => {
    if (name === 'Attachment.AttachmentList' && isReached) return { rows };
    isReached ||= name === 'Attachment.AttachFile';
    return new Error('no connection');
  });
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', tqLoc: 'TX13', height: 500 });
  await expect.poll(() => form.getStore()!.hasFailed).toBe(true);
  choose(form, 'Pump.pdf');
  // The form never knew which names were there before, so finding Pump.pdf now proves nothing, and
  // the person is told so.
  await expect.poll(() => shown.at(-1)).toContain('The file may have arrived');
});

test('whoever closes the page before a file has arrived is asked', async () => {
  fakeSession();
  // Takes over the promise's `resolve`, which keeps the upload open until the test ends it.
  let arrive = (_reply: object) => {};
  answer = new Promise((resolve) => (arrive = resolve));
  choose(mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', height: 500 }), 'Belt.txt');
  await expect.poll(() => signIn.isAtWork).toBe(true);
  arrive({ success: true });
  await expect.poll(() => signIn.isAtWork).toBe(false);
});

test('files leave a device, whose plugin puts a type of its own in the place of the page’s, like any others', async () => {
  // An empty class takes the place of `File`, so code that relied on the global one to make or
  // recognise files would fail here.
  vi.stubGlobal('File', class {});
  onTestFinished(() => void vi.unstubAllGlobals());
  fakeSession();
  // Nobody is asked whether the second one is the first.
  recordedNotices({ confirm: false });
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', tqLoc: 'TX13', height: 500 });
  const sent = () =>
    server.sent
      .filter(({ name }) => name === 'Attachment.AttachFile')
      .map(({ init }) => (init.body as FormData).get('file'));
  // Leaves Belt.txt without an answer, so that the next file could be mistaken for it.
  answer = new Response('', { status: 504 });
  choose(form, 'Belt.txt');
  await expect.poll(sent).toHaveLength(1);
  await new Promise((later) => setTimeout(later, 100));
  answer = null;
  choose(form, 'Seal.txt');
  await expect.poll(sent).toHaveLength(2);
  // Mail programs call each picture like that.
  choose(form, 'image.png', 'pump');
  await expect.poll(sent).toHaveLength(3);
  // The new name comes from `lastModified`, here one millisecond into 1970. In UTC that gives
  // "1970-01-01 00.00.00.png", but the time zone of the machine changes it, so only the pattern is
  // checked.
  const picture = sent()[2] as InstanceType<typeof PageFile>;
  expect(picture.name).toMatch(/^[\d-]+ [\d.]+\.png$/);
  expect(await picture.text()).toBe('pump');
});

test('a file that was removed goes before the list has loaded again', async () => {
  fakeSession();
  let list: unknown = { rows: [...rows, { USER_FILE: 'Seal.txt', FILE_PREFIX: '8' }] };
  fakeServer(({ name }) => (name === 'Attachment.AttachmentList' ? list : { success: true }));
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', tqLoc: 'TX13', height: 500 });
  await expect.poll(() => names(form)).toEqual(['Pump.pdf', 'Seal.txt']);
  await userEvent.click(page.getByRole('button', { name: 'REMOVE' }).first());
  // After another one was removed, it comes behind the question.
  await form.getStore()!.reload();
  // From now on the list never answers, so Pump.pdf can only go because the form takes it out
  // itself. The reload before this may have replaced the tapped record, which is why the form
  // looks for the same file and not the same object.
  list = new Promise(() => {});
  await userEvent.click(page.getByRole('button', { name: 'Yes' }));
  await expect.poll(() => names(form)).toEqual(['Seal.txt']);
});

test('a list that hides while it is empty can be asked for again where it did not come', async () => {
  fakeSession();
  recordedNotices();
  let list: unknown = new Response('', { status: 503 });
  fakeServer(() => list);
  // The store is empty here but has failed, and that keeps the list with its button in sight.
  mount(AttachmentsForm, { ctlNo: '700770', entity: 'actvty', hideListWhenEmpty: true, height: 500 });
  const retry = page.getByRole('button', { name: 'Retry' });
  await expect.element(retry).toBeVisible();
  list = { rows };
  await userEvent.click(retry);
  await expect.element(page.getByText('Pump.pdf')).toBeVisible();
});

test('local files stay in the store, and the list hides while there is none', async () => {
  fakeSession();
  const notices = recordedNotices();
  const form = mount(AttachmentsForm, { mode: 'local', hideListWhenEmpty: true, height: 500 });
  // With no file in the store, `hideListWhenEmpty` applies, as nothing was loaded that could have
  // failed.
  await expect.poll(() => form.getList()!.getHidden()).toBe(true);
  choose(form, 'Notes.txt', 'abc');
  // Nobody can save before it is there.
  expect([notices.isMasked, names(form)]).toEqual([true, []]);
  await expect.poll(() => [notices.isMasked, names(form)]).toEqual([false, ['Notes.txt']]);
  await expect.element(page.getByText('Notes.txt')).toBeVisible();
  // The content is kept as Base64: "abc" becomes "YWJj".
  expect(form.getStore()!.rows[0]!.getData()).toMatchObject({
    FILE_DATA: btoa('abc'),
    CONTENT_TYPE: 'text/plain',
  });
  // Not even the list was asked for, since the form turns the store's loading off in "local" mode.
  expect(server.sent).toEqual([]);
});

test('two photos taken on an iPhone, which calls both the same, have names of their own', async () => {
  fakeSession();
  const form = mount(AttachmentsForm, { mode: 'local', height: 500 });
  const { input } = form.getBtnAddAttachment()!;
  // The names are made from local time, so seconds 5 and 9 give "2026-01-02 03.04.05.jpg" and
  // "2026-01-02 03.04.09.jpg". The poll in the loop makes sure that the first file is in before
  // the second is chosen.
  for (const second of [5, 9]) {
    const files = new DataTransfer();
    const lastModified = new Date(2026, 0, 2, 3, 4, second).getTime();
    files.items.add(new File(['abc'], 'image.jpg', { type: 'image/jpeg', lastModified }));
    input.files = files.files;
    input.dispatchEvent(new Event('change'));
    await expect.poll(() => names(form)).toContain(`2026-01-02 03.04.0${second}.jpg`);
  }
  expect(form.getStore()!.rows[0]!.CONTENT_TYPE).toBe('image/jpeg');
});

test('a file that the browser can read in part only is refused, and not kept as an empty one', async () => {
  fakeSession();
  const notices = recordedNotices();
  const form = mount(AttachmentsForm, { mode: 'local', height: 500 });
  const large = new File(['abc'], 'Video.mp4');
  // The file claims 700,000,000 bytes but yields three, as if the browser had read only a part.
  Object.defineProperty(large, 'size', { value: 700_000_000 });
  // Fired at the button directly, so that the very object with the changed size arrives. Empty.txt
  // claims no bytes and yields none, so it is kept.
  for (const file of [large, new File([''], 'Empty.txt'), new File(['abcd'], 'Notes.txt')])
    form.getBtnAddAttachment()!.fire('file_chosen', file);
  await expect.poll(() => names(form)).toEqual(['Empty.txt', 'Notes.txt']);
  expect(notices.shown).toEqual(['Error: Video.mp4 could not be read. It may be too large.']);
});

test('who may not upload only looks', async () => {
  fakeSession({ userHasAccess: () => false });
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', height: 500 });
  await expect.element(page.getByText('Pump.pdf')).toBeVisible();
  // Neither the button that adds a file nor "REMOVE" is there.
  expect(form.el.querySelectorAll('button')).toHaveLength(0);
});

test('a manager collects files as its value, and asks before it drops one', async () => {
  const pump = new Attachment({ USER_FILE: 'Pump.pdf' });
  // A single attachment is given on purpose, as the manager makes a list of it.
  const manager = mount(AttachmentManager, { value: pump as never });
  const events: string[] = [];
  for (const name of ['attachment_added', 'attachment_removed'] as const)
    manager.on(name, (_manager, [file]) => events.push(`${name} ${file!.USER_FILE}`));
  const files = new DataTransfer();
  files.items.add(new File(['abc'], 'Seal.txt', { type: 'text/plain' }));
  const { input } = manager.getFileAttachmentInput()!;
  input.files = files.files;
  input.dispatchEvent(new Event('change'));
  // Pump.pdf was given without content, so its data stays null; only the chosen file was read.
  await expect.poll(() => manager.getValue().map(({ FILE_DATA }) => FILE_DATA)).toEqual([null, 'YWJj']);
  await userEvent.click(page.getByRole('button', { name: 'REMOVE' }).first());
  await userEvent.click(page.getByRole('button', { name: 'Yes' }));
  expect(events).toEqual(['attachment_added Seal.txt', 'attachment_removed Pump.pdf']);
  // Null empties the value, and the list hides with it.
  manager.setValue(null as never);
  await expect.element(page.getByText('Seal.txt')).not.toBeVisible();
});

test('a file whose long name has no blanks can be removed on a phone, too', async () => {
  fakeSession();
  rows = [{ USER_FILE: 'PO_4500012345_signed_scan_from_Maintenance.pdf', FILE_PREFIX: '7' }];
  const form = mount(AttachmentsForm, { ctlNo: '4471820', entity: 'order', width: 400, height: 500 });
  const remove = page.getByRole('button', { name: 'REMOVE' });
  await expect.element(remove).toBeVisible();
  const right = (el: Element) => el.getBoundingClientRect().right;
  // A name that can't wrap could widen the row and push the button past the form's edge, here at
  // 400 pixels.
  expect(right(remove.element())).toBeLessThanOrEqual(right(form.el));
});
