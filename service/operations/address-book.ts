/*
 * Keeps the addresses and freight accounts that signed-in web store users see and change. A user's
 * entries stand in one array per user name and session customer, which book finds, or fills with
 * first entries, after checking that the request names the signed-in user. The operations change
 * that same array and its objects in place, so the next call to book meets the result. The billing
 * address takes another path: ownCustomer checks that the user may order for the customer, and the
 * new values go straight into that customer's billing place.
 */
import type { Company } from '../company/company.ts';
import { type Customer, findCustomer } from '../company/customers.ts';
import type { Place } from '../company/names.ts';
import { countries, countryCode } from '../company/places.ts';
import { random } from '../company/random.ts';
import { type Call, existing, INSUFFICIENT_ACCESS, type Operations, page, Refusal } from '../operation.ts';
import { geoCode } from './user-data.ts';

/** What the web store keeps for a customer's users: addresses and freight accounts. */
export const addressBook: Operations = {
  'AccountProfile.Addresses': {
    signedIn: 'TQCOM',
    required: ['mroUserID', 'tqLoc', 'custNo'],
    answer: (call) => ({ success: true, addresses: book(call) }),
  },
  'AccountProfile.InsertUserAddressBookEntry': {
    signedIn: 'TQCOM',
    token: true,
    required: ['mroUserID'],
    answer(call) {
      const entries = book(call);
      // One above the highest number in the book: entries 1 and 2 lead to 3. The 0 lets an empty
      // book begin at 1.
      const addressID = String(1 + Math.max(0, ...entries.map((each) => Number(each.addressID))));
      entries.push(changed({ ...EMPTY_ENTRY, addressID }, call.params, entries));
      return { success: true, addressID };
    },
  },
  'AccountProfile.UpdateUserAddressBookEntry': {
    signedIn: 'TQCOM',
    token: true,
    required: ['mroUserID', 'addressID'],
    answer(call) {
      const entry = findEntry(call);
      // Object.assign changes the object that already stands in the array, so nothing has to be
      // put back.
      Object.assign(entry, changed(entry, call.params, book(call)));
    },
  },
  'AccountProfile.DeleteUserAddressBookEntry': {
    signedIn: 'TQCOM',
    token: true,
    required: ['mroUserID', 'addressID'],
    answer(call) {
      const entries = book(call);
      // findEntry asks book again and gets the same array, as book stores it at the first call; so
      // indexOf finds the entry by identity.
      entries.splice(entries.indexOf(findEntry(call)), 1);
    },
  },
  'AccountProfile.UpdateOlasAddresses': {
    signedIn: 'TQCOM',
    token: true,
    required: ['userID', 'tqLoc', 'billingCustomerNo'],
    answer(call) {
      const { params } = call;
      const { billing } = ownCustomer(call, params.tqLoc, params.billingCustomerNo);
      // A parameter that was not sent empties its member: without billingStreetAddress2, line2
      // becomes ''. Address book entries differ here, as changed leaves alone what was not sent.
      for (const [member, name] of Object.entries(BILLING))
        billing[member as keyof Place] = params[name] ?? '';
      // The country is not in BILLING because it has to be turned into a code first.
      billing.country = countryCode(params.billingCountry);
    },
  },
  'CheckoutMain.DefaultShippingOptionsAndFreightAccount': {
    signedIn: 'TQCOM',
    token: true,
    required: ['TQ_LOC', 'CUSTOMER_NO'],
    answer(call) {
      const customer = ownCustomer(call, call.params.TQ_LOC, call.params.CUSTOMER_NO);
      return { success: true, FREIGHT_ACCOUNT: page(call, freightAccounts(customer)) };
    },
  },
};

/**
 * Members of a place with the parameters that fill them. It may stand below addressBook because it
 * is read only when a call is answered.
 */
const BILLING: Partial<Record<keyof Place, string>> = {
  line1: 'billingStreetAddress1',
  line2: 'billingStreetAddress2',
  city: 'billingCity',
  county: 'billingCounty',
  state: 'billingState',
  postal: 'billingPostalCode',
  plusFour: 'billingZipPlusFour',
};

/**
 * Numbers and times are text here too; addressID is compared as text with the parameter of that
 * name.
 */
interface Entry {
  addressID: string;
  addressType: string;
  label: string;
  addressLine1: string;
  addressLine2: string;
  addressLine3: string;
  addressLine4: string;
  city: string;
  state: string;
  postalCode: string;
  country: string;
  county: string;
  geoCode: string;
  tqLoc: string;
  custNo: string;
  customerName: string;
  isDefault: boolean;
  canEdit: boolean;
  canDelete: boolean;
  creationTimestamp: string;
  lastUpdateTimestamp: string;
}

/**
 * The base of new and first entries. It is spread first, so that whatever follows replaces its
 * values, and its type makes the caller supply an addressID.
 */
const EMPTY_ENTRY: Omit<Entry, 'addressID'> = {
  addressType: 'S',
  label: '',
  addressLine1: '',
  addressLine2: '',
  addressLine3: '',
  addressLine4: '',
  city: '',
  state: '',
  postalCode: '',
  country: 'UNITED STATES',
  county: '',
  geoCode: '',
  tqLoc: '',
  custNo: '',
  customerName: '',
  isDefault: false,
  canEdit: true,
  canDelete: true,
  creationTimestamp: '03/05/2024',
  lastUpdateTimestamp: '03/05/2024',
};

/** By user and customer. */
function books(_company: Company): Map<string, Entry[]> {
  // Begins empty; book adds a list when a user first comes with a customer.
  return new Map();
}

/**
 * The operations that come here demand a sign-in, on which `session.user!` relies.
 */
function book({ company, params, session }: Call): Entry[] {
  const user = session.user!.name;
  if (params.mroUserID?.toUpperCase() !== user.toUpperCase()) {
    throw new Refusal(INSUFFICIENT_ACCESS, "Another user's address book.");
  }
  const all = company.get(books);
  // The name comes from the session and not from the parameter, so other capitals in mroUserID
  // still lead to the same book.
  const key = `${user} ${session.customer}`;
  const entries = all.get(key) ?? firstEntries(company, session.customer);
  // The list is stored even when just made; otherwise later additions and deletions would go to an
  // array that nobody keeps.
  all.set(key, entries);
  return entries;
}

function firstEntries(company: Company, number = ''): Entry[] {
  const customer = number ? findCustomer(company, undefined, number) : undefined;
  // Without a customer the book begins empty, and entries can still be added to it.
  if (!customer) return [];
  const own = { tqLoc: customer.branch, custNo: customer.number, customerName: customer.name };
  return [
    {
      ...EMPTY_ENTRY,
      ...own,
      ...entryPlace(customer.shipping),
      addressID: '1',
      label: 'Main dock',
      isDefault: true,
      canDelete: false,
    },
    {
      ...EMPTY_ENTRY,
      ...own,
      ...entryPlace(customer.billing),
      addressID: '2',
      label: 'Maintenance\'s "cage" <B2>',
    },
  ];
}

/**
 * Brings a place into the form of an entry: the country is looked up by its code and written as a
 * name in capitals, like the one in EMPTY_ENTRY.
 */
function entryPlace(at: Place): Partial<Entry> {
  return {
    addressLine1: at.line1,
    addressLine2: at.line2,
    city: at.city,
    state: at.state,
    postalCode: at.postal,
    country: countries.find(({ code }) => code === at.country)?.name.toUpperCase(),
    county: at.county.toUpperCase(),
    geoCode: geoCode(at),
  };
}

function findEntry(call: Call): Entry {
  return existing(
    book(call).find(({ addressID }) => addressID === call.params.addressID),
    'address',
  );
}

/**
 * Only these are copied from a request. The number, the rights to edit and delete, the customer's
 * name and the times cannot be set that way.
 */
const SENT = [
  'addressType',
  'label',
  'addressLine1',
  'addressLine2',
  'addressLine3',
  'addressLine4',
  'city',
  'state',
  'postalCode',
  'country',
  'county',
  'geoCode',
  'tqLoc',
  'custNo',
] as const;

/** The entry with what was sent; only one is the default. */
function changed(entry: Entry, params: Call['params'], others: Entry[]): Entry {
  // An empty text counts as sent and clears the member; only a missing parameter keeps the old
  // value.
  const sent = SENT.flatMap((name) => (params[name] === undefined ? [] : [[name, params[name]]]));
  // 'Y' makes the entry the default, another value takes that away, and no value leaves it as it
  // was.
  const isDefault = params.defaultFlag === undefined ? entry.isDefault : params.defaultFlag === 'Y';
  // The list may hold the entry itself, so its flag is cleared too. That does no harm: isDefault
  // was worked out before and is written into the result.
  if (isDefault) for (const each of others) each.isDefault = false;
  return { ...entry, ...Object.fromEntries(sent), isDefault };
}

/** One of the customers for whom the user may order. */
export function ownCustomer({ company, session }: Call, branch?: string, number?: string): Customer {
  const user = session.user;
  const customer = findCustomer(company, branch, number);
  if (user?.type !== 'TQCOM' || !customer || !user.customers.includes(customer.number)) {
    throw new Refusal(INSUFFICIENT_ACCESS, 'The account is not one of yours.');
  }
  return customer;
}

function freightAccounts({ number }: Customer) {
  // Both accounts draw from this one source in the order of the list, so changing the order
  // changes who gets which six-digit consignee.
  const source = random(number);
  return [
    {
      CARRIER_CD: 'CRSF',
      CARRIER_DESC: 'Crosscountry Freight',
      SHIP_METHOD_CD: 'GR',
      SHIP_METHOD_DESC: 'Ground',
    },
    {
      CARRIER_CD: 'PAR1',
      CARRIER_DESC: 'Parcel Next Day Air',
      SHIP_METHOD_CD: 'ND',
      SHIP_METHOD_DESC: 'Next day',
    },
  ].map((account) => ({ ...account, DEF_CONSIGNEE: String(source.int(100_000, 999_999)) }));
}
