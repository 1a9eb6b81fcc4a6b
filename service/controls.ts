import { mail } from './company/mail.ts';
import { FAULT_DEFAULTS, FAULT_KINDS, type Fault } from './faults.ts';
import { operations } from './operations/index.ts';
import type { Session } from './session.ts';
import type { World } from './world.ts';

/**
 * What tests tell the service, as `POST /torvek3/practice/NAME?…`. It holds for the world that the cookie or
 * header "practice" names.
 *
 *     fail?operation=authentication.login&code=5&times=2     a fault: see faults.ts for kinds and fields
 *     expire       the caller's session, or without one every session, ends as after too long a silence
 *     renew-token  the session gets another CSRF token, so that the one in use is refused
 *     wide         replies come in the widest form that callers must understand: see wide.ts
 *     mail         answers with what the company has sent and received since the start
 *     reset        the company, the sessions and the faults are as at the start
 */
export function control(name: string, fields: URLSearchParams, world: World, session?: Session): object {
  const sessions = session ? [session] : [...world.sessions.values()];
  if (name === 'mail') return { success: true, mail: world.company.get(mail) };
  if (name === 'reset') world.reset();
  else if (name === 'wide') world.isWide = true;
  else if (name === 'expire') for (const each of sessions) world.end(each);
  else if (name === 'renew-token') for (const each of sessions) each.renewToken();
  else world.faults.plan(fault(name, fields));
  return { success: true };
}

function fault(name: string, fields: URLSearchParams): Fault {
  const kind = FAULT_KINDS.find((each) => each === name);
  if (!kind) throw new Error(`There is no control "${name}"`);
  const planned: Fault = { kind, ...FAULT_DEFAULTS };
  for (const [field, value] of fields) {
    if (!Object.hasOwn(FAULT_DEFAULTS, field)) throw new Error(`A fault has no field "${field}"`);
    const isNumber = typeof FAULT_DEFAULTS[field as keyof typeof FAULT_DEFAULTS] === 'number';
    if (isNumber && !Number.isFinite(Number(value))) throw new Error(`"${field}" is a number`);
    Object.assign(planned, { [field]: isNumber ? Number(value) : value });
  }
  if (planned.operation !== '*' && !operations[planned.operation]) {
    throw new Error(`There is no operation "${planned.operation}"`);
  }
  return planned;
}
