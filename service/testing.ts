import { onTestFinished, vi } from 'vitest';
import { carryOut } from './carry-out.ts';
import { SAMPLE_PASSWORD } from './company/users.ts';
import type { Call } from './operation.ts';
import { operations } from './operations/index.ts';
import { World } from './world.ts';

/**
 * A year that has just begun has brought little, and some days find no order of a customer open. Until the test ends,
 * it is a day that has something of everything.
 */
export function stayOnABusyDay() {
  vi.setSystemTime(new Date(2026, 11, 18, 9));
  onTestFinished(() => void vi.useRealTimers());
}

/**
 * Calls as from one browser, without the way through the network; objects travel as JSON text. One that comes back may
 * bring its cookie.
 */
export function visitor(world = new World(), cookie?: string) {
  let session = world.session(cookie) ?? world.open();

  async function ask(name: string, given: Readonly<Record<string, unknown>> = {}): Promise<any> {
    const params = Object.fromEntries(
      Object.entries(given).map(([field, value]) => [
        field,
        typeof value === 'string' ? value : JSON.stringify(value),
      ]),
    );
    const call: Call = {
      params,
      session,
      company: world.company,
      files: [],
      list: (field) => (params[field] ? [params[field]] : []),
      json: (field) => (params[field] ? JSON.parse(params[field]) : undefined),
      renewSession() {
        world.close(session);
        return (session = call.session = world.open());
      },
    };
    return JSON.parse(JSON.stringify(await carryOut(name, operations[name]!, call)));
  }
  return {
    ask,
    get session() {
      return session;
    },
    /** As one of the sample users. */
    signIn: (username: string) => ask('authentication.login', { username, password: SAMPLE_PASSWORD }),
  };
}
