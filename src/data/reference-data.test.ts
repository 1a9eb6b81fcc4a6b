/*
 * Runs the shared reference data against a fake server and session: loading the security
 * questions, and finding the country of a corporate code.
 */
import { afterEach, expect, test } from 'vitest';
import { referenceData } from './reference-data';
import { fakeServer, fakeSession } from './request/testing';
import { session } from './session/current';

afterEach(() => {
  // Both objects are shared by the whole module, so what one test sets would reach the next.
  session.env = null;
  referenceData.securityQuestions = null;
});

test('the questions of the registration stand below their heading; without an answer there are none', async () => {
  // The server's function reads this variable at each request, so assigning it anew changes the
  // next answer.
  let reply: object = new Error('No answer');
  fakeServer(() => reply);
  fakeSession();
  await referenceData.loadReferenceData();
  expect(referenceData.securityQuestions).toBeNull();
  reply = { securityQuestions: [{ securityQuestionNo: ['4'], securityQuestion: ['Which city?'] }] };
  await referenceData.loadReferenceData();
  expect(referenceData.securityQuestions).toEqual([
    { questionNumber: 0, question: 'Security Question' },
    { questionNumber: '4', question: 'Which city?' },
  ]);
});

test('the sister company has Australian branches where the other has American ones', () => {
  fakeServer(() => ({ list: [] }));
  fakeSession();
  expect(referenceData.getBranchStatesByCorpCode('2')).toMatchObject({ countryCode: 'CA', label: 'Canada' });
  expect(referenceData.getBranchStatesByCorpCode('4')).toEqual({
    countryCode: null,
    label: null,
    states: null,
  });
  // Only the label differs for the sister company: the country code stays US.
  session.env = 'BRELDA';
  expect(referenceData.getBranchStatesByCorpCode('1')).toMatchObject({
    countryCode: 'US',
    label: 'Australia',
  });
});
