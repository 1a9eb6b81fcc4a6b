import { Download } from './operation.ts';

/** Members of which no caller has heard. */
const unheardOf = { X_PRACTICE_FLAG: null, xPracticeRows: [{ X_PRACTICE_NO: '1' }] };

/** Whether a call sends back what its caller can't know: whole rows, in place of their fields. */
export const repeatsUnheardOf = (params: Readonly<Record<string, string>>) =>
  Object.entries(params).some((each) => /x_?practice/i.test(each.join(' ')));

type Reply = Record<string, any>;
const rowsAlone = (name: string) => (reply: Reply) => ({ [name]: reply[name]?.rows });

/** What some operations may also write in another way. */
const otherwise: Readonly<Record<string, (reply: Reply) => Reply>> = {
  'AlertsManagement.UserConfiguration': ({ MEDIA, DISPLAY_FIELDS }) => ({
    MEDIA: Object.fromEntries(['SMS', 'EMAIL', 'MENU'].map((name) => [name, MEDIA.includes(name)])),
    DISPLAY_FIELDS: DISPLAY_FIELDS.map((ID: unknown) => ({ ID })),
  }),
  'TorvekMobileInventory.CreateInventoryPlanAndGroups': rowsAlone('groups'),
  'torvekMobileCustomer.CorpData': rowsAlone('transactioninfo'),
  'torvekMobileCustomer.CustomerData': rowsAlone('transactioninfo'),
  'users.PublicKey': () => ({ success: 'true' }),
};

/** These lists stand by the names of categories: one more of them would be a category, too. */
const BY_CATEGORY = 'taxonomyListsByLevelOne';

/** The company's databases fill columns of codes with blanks. */
const isCode = (text: string) => /^[^\sa-z]+$/.test(text);

/** Lets all members pass but every second one that is empty. */
function someEmpty() {
  let count = 0;
  return ([, value]: readonly [string, unknown]) => (value !== '' && value !== null) || ++count % 2 > 0;
}

/**
 * A reply in the widest form in which the company's servers may send it: with members that nobody knows and without some
 * that are empty, nothing in place of other empty texts, numbers as text, and blanks behind codes. Its name is that of the
 * operation or member.
 */
export function widened(reply: unknown, name = ''): unknown {
  if (typeof reply === 'number') return String(reply);
  if (reply === '') return null;
  if (typeof reply === 'string') return isCode(reply) ? `${reply}  ` : reply;
  if (Array.isArray(reply)) return reply.map((each) => widened(each));
  if (typeof reply !== 'object' || reply === null || reply instanceof Download) return reply;
  const other = 'errors' in reply ? undefined : otherwise[name]?.(reply);
  const members = Object.entries({ ...reply, ...other })
    .filter(someEmpty())
    .map(([key, value]) => [key, widened(value, key)]);
  return { ...(name !== BY_CATEGORY && unheardOf), ...Object.fromEntries(members) };
}
