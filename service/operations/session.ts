/*
 * Signs users in and out and keeps what the session knows about them: the user, the rights, and a
 * location for staff or a chosen customer for customers. Signing in fills these fields, and
 * changing the location or switching the customer replaces them later. Staff rights belong to a
 * location, so `rollup` and `rights` are set together. The notifications are counted from the same
 * fields and so have to be worked out after any change to them.
 */
import { findAccount } from '../company/accounts.ts';
import { assignedTo } from '../company/counts.ts';
import { pendingOf } from '../company/savings.ts';
import { type CustomerUser, OTHER_DEVICE, type StaffUser } from '../company/users.ts';
import { type Call, GENERAL_ERROR, INSUFFICIENT_ACCESS, type Operations, Refusal } from '../operation.ts';
import {
  accessTo,
  customerData,
  customersOf,
  locationData,
  locationOf,
  rightsAt,
  staffData,
} from './user-data.ts';

const WRONG_CREDENTIALS = 4;

export const session: Operations = {
  'authentication.login': {
    signedIn: false,
    answer(call) {
      const account = findAccount(call.company, call.params.username);
      // An unknown name and a wrong password get the same answer, which doesn't tell which of the
      // two was wrong.
      if (!account || account.password !== call.params.password) {
        throw new Refusal(WRONG_CREDENTIALS, 'The user name and password do not match.');
      }
      if (account.refusal) {
        // The person is asked to confirm by signing in once more.
        const { refusal } = account;
        // Only this refusal is lifted, and before the throw, so the next sign-in goes through. Any
        // other stays on the account.
        if (refusal === OTHER_DEVICE) account.refusal = undefined;
        throw new Refusal(refusal, 'The sign-in was refused.');
      }
      // The renewal has to come before the user is set, so that the user and the id in the answer
      // belong to the new session.
      call.renewSession();
      const { user } = account;
      call.session.user = user;
      const contact = user.type === 'ULDA' ? `${user.given} ${user.family}` : user.contact;
      // The properties are evaluated from top to bottom. The spread sign-in sets the location or
      // the customer that `notifications` reads; placed above it, a customer's savings count would
      // be 0.
      return {
        success: true,
        sessionId: call.session.id,
        cookie: `CONTACT_NAME=${contact};USERNAME=${user.name.toUpperCase()}`,
        ...(user.type === 'ULDA' ? signInStaff(call, user) : signInCustomer(call, user)),
        // They follow from the rights that the sign-in brings.
        notifications: notifications(call),
      };
    },
  },
  'authentication.logout': {
    signedIn: false,
    answer(call) {
      call.renewSession();
      return { success: true };
    },
  },
  'authentication.switch': {
    signedIn: 'TQCOM',
    // The cast relies on the operation being open to 'TQCOM' users only.
    answer: (call) => ({ success: true, userInfo: switchCustomer(call, call.session.user as CustomerUser) }),
  },
  'authentication.isAvailable': { signedIn: false, answer: () => ({ success: true }) },
  'authentication.deleteCookies': { signedIn: false, answer: () => ({ success: true }) },
  'tqMobileLog.checkStatus': {
    signedIn: false,
    answer(call) {
      // Whoever asks is told that the session has ended, and is a guest from then on.
      if (call.session.hasEnded) call.renewSession();
      // Read after the renewal, so that the answer carries the new id.
      const { id, user } = call.session;
      return { success: true, sessionId: id, user: { logged_in: user !== undefined } };
    },
  },
  'TqMobileRollup.ChangeLocation': {
    signedIn: 'ULDA',
    required: ['change_to_tq_loc'],
    answer: changeLocation,
  },
  'tqMobileRollup.changeLocation': {
    signedIn: 'ULDA',
    required: ['change_to_tq_loc'],
    // The location changes first, so the counts are those of the new one.
    answer: (call) => ({ ...changeLocation(call), notifications: notifications(call) }),
  },
  'TorvekMobileNotification.Notifications': {
    signedIn: true,
    answer: (call) => ({ success: true, ...notifications(call) }),
  },
  'TorvekMobileInventory.CheckDeviceCompatibility': {
    signedIn: false,
    // A request that names no platform counts as compatible.
    answer: ({ params }) => ({ success: params.platform !== 'Blackberry' }),
  },
  'torvekMobileAnalytics.trackPage': { signedIn: false, answer: () => ({ success: true }) },
};

function signInStaff({ company, session: own }: Call, user: StaffUser) {
  const location = locationOf(company, user.home);
  // This is a plain error and not a `Refusal`, as the account's data is at fault and not what the
  // user typed.
  if (!location) throw new Error(`${user.name} works for an unknown location, ${user.home}`);
  own.rollup = location.id;
  own.rights = rightsAt(company, user, location);
  return { USER_TYPE: 'RaVovevoUser', user: staffData(company, user, location), features: [FEATURES] };
}

/**
 * Declared below its use, which works because it is read only when somebody signs in, after the
 * module has loaded.
 */
const FEATURES = [
  {
    FEATURE:
      '<h3>Count with the camera</h3><p>Point it at the label: the item and its bin are filled in.</p>',
  },
  { FEATURE: '<h3>Sign on the glass</h3><p>Customers sign for their cost savings on the tablet.</p>' },
];

function signInCustomer({ company, session: own }: Call, user: CustomerUser) {
  // The first customer is the initial choice. A user without any can still sign in, with no
  // customer set.
  const [customer] = customersOf(company, user);
  own.customer = customer?.number;
  own.rights = user.flags;
  return { USER_TYPE: 'TorvekComUser', userInfo: customerData(company, user, customer), features: [] };
}

/** Without a choice the present customer stays. */
function switchCustomer({ company, params, session: own }: Call, user: CustomerUser) {
  const wanted = params.customerNum ?? own.customer;
  // The branch tells apart entries that share a number. Without `branchNum` each branch is
  // compared with itself, so the first entry with the number is taken.
  const customer = customersOf(company, user).find(
    ({ number, branch }) => number === wanted && branch === (params.branchNum ?? branch),
  );
  if (!customer && wanted) throw new Refusal(INSUFFICIENT_ACCESS, 'The account is not one of yours.');
  own.customer = customer?.number;
  return customerData(company, user, customer);
}

function changeLocation({ company, params, session: own }: Call) {
  const user = own.user as StaffUser;
  const location = locationOf(company, params.change_to_tq_loc);
  if (!location) throw new Refusal(GENERAL_ERROR, `There is no location ${params.change_to_tq_loc}.`);
  const { rollup, realm } = accessTo(company, user, location);
  // Either kind of access is enough. The refusal comes before the session is touched, so the
  // former location and its rights stay in force.
  if (!rollup && !realm) throw new Refusal(INSUFFICIENT_ACCESS, `No access to ${location.id}.`);
  own.rollup = location.id;
  own.rights = rightsAt(company, user, location);
  return { success: true, ...locationData(company, user, location) };
}

/** Counts and picks that wait for the user at a branch. */
function notifications({ company, session: own }: Call) {
  // A location without a branch has nothing waiting, so both counts are 0 there.
  const branch = locationOf(company, own.rollup)?.branch;
  const waiting = branch && own.user ? assignedTo(company, branch.id, own.user.name) : [];
  // Picks are taken out of the total: of 5 waiting with 2 of type BRANCH RETURN, 3 count as
  // inventory and 2 as picks.
  const picks = waiting.filter(({ row }) => row.PLAN_TYPE === 'BRANCH RETURN').length;
  return {
    assigned_inv: { count: waiting.length - picks },
    assigned_pick: { count: picks },
    costSavings: { count: own.customer ? pendingOf(company, own.customer) : 0 },
  };
}
