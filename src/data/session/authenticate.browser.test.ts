/*
 * Checks which session cookie is left when the page goes away during a sign-in.
 */
import { expect, test } from 'vitest';
import { temporary } from '../../device/temporary';
import { getCookie, setPageCookie } from '../../foundation/cookies';
import { fakeServer } from '../request/testing';
import { authenticate } from './authenticate';
import { dropSessionCookie } from './session-cookie';

test.for([
  ['a guest', ''],
  ['somebody in another tab', 'OTHER'],
])(
  'who loads the page anew before the answer to their sign-in is read leaves it to %s',
  async ([, before]) => {
    temporary(dropSessionCookie);
    if (before) setPageCookie('JSESSIONID', before);
    let answer = () => {};
    const answered = new Promise<void>((resolve) => (answer = resolve));
    // The cookie comes before the answer, which waits until the test has looked.
    fakeServer(async () => {
      setPageCookie('JSESSIONID', 'NEW');
      await answered;
      return { success: true, sessionId: 'NEW', user: {} };
    });
    const signedIn = authenticate({ userName: 'SALES', password: 'Torvek26' }, false, null);
    await expect.poll(() => getCookie('JSESSIONID')).toBe('NEW');
    // Runs the listener that `authenticate` keeps for the time of the request: it drops the new
    // cookie and puts back the earlier one, if there was one.
    dispatchEvent(new Event('pagehide'));
    expect(getCookie('JSESSIONID')).toBe(before);
    answer();
    await signedIn;
  },
);
