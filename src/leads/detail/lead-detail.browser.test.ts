/*
 * Tests a lead's page, its convert wizard and its trays in a browser against a fake server.
 * openLead mounts the page and hands back the very object that the server answers with. A test
 * plays the colleague by changing that object once the page has loaded: the page still holds the
 * old state while the next request brings the new one. Results are read from the recorded notices,
 * the mask and the names of the requests.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { pages, setPages } from '../../components/pages';
import { temporary } from '../../device/temporary';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { giveUpWaiting } from '../../data/request/view-mask';
import { session, user } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { ConvertLead } from '../convert/convert-lead';
import { Lead } from '../records/lead';
import { LeadDetail } from './lead-detail';
import { AssignLead, CloseLead } from './trays';

/** An open one, and what the server knows of it. */
async function openLead() {
  const notices = recordedNotices();
  fakeSession();
  const lead = { success: true, LEAD_ID: '7', COMPANY_NAME: 'MILL', STATUS_CD: 'OR', CUSTOMER_NO: '' };
  // Answers with the same object each time, so whatever a test assigns to lead is in the next
  // answer.
  const server = fakeServer(() => lead);
  const accessControl = { USERID: 'ANN', LM_USER_UPD: 'Y' };
  session.setUserFacade({ sessionId: 'S', user: { accessControl } });
  temporary(() => session.setUserFacade(null));
  const detail = mount(LeadDetail, { leadId: '7' });
  // This heading belongs to the facts, which are shown only once LEAD_ID is there. Without the
  // wait, tests would copy an empty lead.
  await expect.element(page.getByText('Details')).toBeVisible();
  return { detail, lead, notices, server };
}

test('nobody converts a lead that a colleague has closed, before they begin or while they fill it in', async () => {
  const { detail, lead, notices } = await openLead();
  // The copy is taken while the lead is still open, so the wizard can learn of the closing only by
  // asking again.
  const wizard = mount(ConvertLead, { lead: ConvertLead.copyOf(detail.lead) });
  lead.STATUS_CD = 'CL';
  await detail.convert();
  // The first call leaves the information page, the second ends in finish. With the notice from
  // detail.convert() before it, that makes two.
  for (const _step of ['information', 'address']) await wizard.nextStep();
  expect(notices.shown).toEqual(Array(2).fill('Convert: This lead is no longer open.'));
});

test('a lead that a colleague has converted first isn’t shown as open any more', async () => {
  const { detail, lead, notices } = await openLead();
  const wizard = mount(ConvertLead, { lead: ConvertLead.copyOf(detail.lead) });
  // The lead is closed and has a customer number. The wizard looks at the number first, so the
  // notice speaks of a conversion and not of a lead that is no longer open.
  Object.assign(lead, { STATUS_CD: 'CL', CUSTOMER_NO: '100' });
  for (const _step of ['information', 'address']) await wizard.nextStep();
  expect(notices.shown).toEqual(['Notice: The lead has already been converted into a customer.']);
  // The page follows by loading its lead again after the wizard has told of the change, which
  // takes a moment.
  await expect.poll(() => detail.lead.CUSTOMER_NO).toBe('100');
});

test.each([
  ['assigns', (lead: Lead) => mount(AssignLead, { lead, open: true })],
  ['closes', (lead: Lead) => mount(CloseLead, { lead, open: true })],
])('nobody %s a lead that a colleague has converted meanwhile', async (_what, openTray) => {
  const { detail, lead, notices, server } = await openLead();
  // The choice is made before the colleague converts the lead, so the tray is ready to submit with
  // outdated knowledge.
  openTray(detail.lead).getSelChoice()!.setValue('7');
  Object.assign(lead, { STATUS_CD: 'CL', CUSTOMER_NO: '100' });
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect
    .poll(() => notices.shown)
    .toEqual(['Notice: The lead has already been converted into a customer.']);
  // The notice alone wouldn't prove that the request was held back.
  expect(server.names().filter((name) => /AssignLead|CloseLead/.test(name))).toEqual([]);
});

const submitTray = (tray: AssignLead | CloseLead) => {
  tray.getSelChoice()!.setValue('7');
  return tray.handleSave();
};

test.each<[string, (lead: Lead) => Promise<void>]>([
  [
    'converts',
    async (lead) => {
      const wizard = mount(ConvertLead, { lead });
      for (const _step of ['information', 'address']) await wizard.nextStep();
    },
  ],
  ['assigns', (lead) => submitTray(mount(AssignLead, { lead }))],
  ['closes', (lead) => submitTray(mount(CloseLead, { lead }))],
])('whoever %s a lead and taps another tab at once doesn’t give that up', async (_what, finish) => {
  const { detail } = await openLead();
  const givenUp: boolean[] = [];
  // Takes the place of openLead's server, so only requests made by the action under test are
  // counted.
  fakeServer(async () => {
    await Promise.resolve();
    // Called while the request is still under way, as when another tab is tapped. The error
    // returned afterwards ends the action early.
    givenUp.push(giveUpWaiting());
    return new Error();
  });
  await finish(detail.lead);
  expect(givenUp).toEqual([false]);
});

test('nobody goes on to another customer before the quote begins for which a lead was converted', async () => {
  const { detail, lead, notices } = await openLead();
  let wizard!: ConvertLead;
  // Catches the wizard instead of opening a tab. What is added may be a promise, hence the await.
  setPages({ ...pages, addItemToTab: async (added) => void (wizard = (await added) as ConvertLead) });
  const quote = vi.fn<(lead: object) => Promise<void>>();
  await detail.convert(quote);
  // Changed only after the wizard was made, so the number 100 can reach the quote only through a
  // new load.
  Object.assign(lead, { STATUS_CD: 'CL', CUSTOMER_NO: '100' });
  // Not awaited yet, as the mask has to be seen while the lead is being loaded.
  const going = wizard.getConverted()!();
  expect(notices.isMasked).toBe(true);
  await going;
  wizard.end();
  expect(quote).toHaveBeenCalledWith(expect.objectContaining({ CUSTOMER_NO: '100' }));
  expect(notices.isMasked).toBe(false);
});

test('whoever converted a lead for a quote reads that it is a customer where the quote can’t begin', async () => {
  const { detail, notices } = await openLead();
  let wizard!: ConvertLead;
  setPages({ ...pages, addItemToTab: async (added) => void (wizard = (await added) as ConvertLead) });
  const quote = vi.fn<() => void>();
  await detail.convert(quote);
  // From here on each load fails, so the page never learns the customer number that the quote
  // needs.
  fakeServer(() => new Response('', { status: 500 }));
  await wizard.getConverted()!();
  wizard.end();
  expect(quote).not.toHaveBeenCalled();
  expect(notices.shown).toEqual([expect.stringContaining('The lead is a customer now')]);
});

test('a lead becomes a customer of the branch where people are, not of one to which an order has led them', () => {
  const rolluptree = [{ id: 'TX13', hasRollupAccess: true }];
  const attribute = { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH' } };
  session.setUserFacade({ sessionId: 'S', user: { attribute, rolluptree, currentRollup: 'TX13' } });
  temporary(() => session.setUserFacade(null));
  // In turn: led nowhere, led to another branch, and led to their own. Only the second leaves the
  // location to be chosen.
  const branches = ['', 'RG13', 'TX13'].map((ledFrom) => {
    user.set({ ledFrom });
    return ConvertLead.copyOf(new Lead()).CUSTOMER_LOC;
  });
  expect(branches).toEqual(['TX13', '', 'TX13']);
});
