import { temporary } from '../../device/temporary';
import { Reads } from '../../foundation/reactive';
import { edition } from '../../foundation/settings';
import type { User } from './user';

/** Rights that are worked out here, beside the access codes that the server sends with the user. */
export type PermissionRules = Readonly<Record<string, (user: User) => boolean>>;

const notebookReaders = [
  'OP_ORDER_ENTRY_INQ',
  'OP_INVOICE_INQ',
  'PR_DC_BUY_LIST_SUMMARY_UPD',
  'PR_PO_MANAGEMENT_INQ',
];
const notebookWriters = [
  'OP_ORDER_ENTRY_UPD',
  'OP_INVOICE_UPD',
  'PR_DC_BUY_LIST_SUMMARY_UPD',
  'PR_PO_MANAGEMENT_UPD',
  'RC_DISCREP_RESOLUTION_UPD',
];

/** Guests of the sister company only look. */
const mayOrder = (user: User) =>
  edition === 'BRELDA'
    ? user.hasAccess('OP_ORDER_ENTRY_UPD')
    : user.isGuestUser || user.hasAccess(['allowOrder', 'OP_ORDER_ENTRY_UPD']);

const rules: Record<string, (user: User) => boolean> = {
  loggedIn: (user) => user.isLoggedIn,
  uldaUser: (user) => user.isUldaUser,
  tqComUser: (user) => user.isTqComUser,
  notTeam: (user) => !user.isTeam,
  branch: (user) => user.isBranch,
  team: (user) => user.isTeam,
  placeOrder: mayOrder,
  notebookRead: (user) => user.hasAccess(notebookReaders),
  notebookWrite: (user) => user.hasAccess(notebookWriters),
  notebookPrint: (user) => user.hasAccess(notebookReaders),
};

const reads = new Reads();
const announce = (names: readonly string[]) => names.forEach((name) => reads.changed(name));

/**
 * Adds the permissions of a feature, also for bindings that have asked for them before it came; answers how to take
 * them back.
 */
export function contributePermissions(more: PermissionRules) {
  const names = Object.keys(more);
  Object.assign(rules, more);
  announce(names);
  return temporary(() => {
    for (const name of names) delete rules[name];
    announce(names);
  });
}

export function permissionRule(name: string) {
  reads.read(name);
  return Object.hasOwn(rules, name) ? rules[name]! : null;
}
