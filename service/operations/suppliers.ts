/*
 * Answers what is asked about suppliers: searches, a profile, a user's bookmarks and the people
 * whom each branch knows there. Supplier records are looked up in the company's data and `row`
 * turns each into the shape that goes out, adding the bookmark and the brand. Two things can
 * change here, the user's set of bookmarks and the lists of contacts, and both are altered in
 * place. A branch's contacts are generated when they are first needed, so `contactsOf` has to run
 * before any edit, as `updateContact` does.
 */
import { bookmarksOf } from '../company/bookmarks.ts';
import type { Company } from '../company/company.ts';
import { email, personName, phone } from '../company/names.ts';
import { locationOf } from './user-data.ts';
import { brands, type Brand } from '../company/products/brands.ts';
import { random } from '../company/random.ts';
import { addressOf, suppliers, suppliersOf, type Supplier } from '../company/suppliers.ts';
import { type Call, contains, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { supplierText } from './notes.ts';

/** The suppliers with the people there, and which of them somebody has bookmarked. */
export const supplierDirectory: Operations = {
  'TorvekMobileSearch.SupplierSearch': {
    signedIn: 'ULDA',
    answer(call) {
      const { query = '', tqLoc = '' } = call.params;
      const found = call.company
        .get(suppliers)
        .filter((each) =>
          [each.SupplierName, each.SupplierNo, each.SupplierAddr].some((text) => contains(text, query)),
        );
      // A `tqLoc` doesn't narrow the suppliers; it only decides, like a query, that something is
      // listed at all. With neither of them the answer is an empty page.
      const { rows } = page(call, query || tqLoc ? found : []);
      return { success: true, results: rows.map((each) => row(call, each)) };
    },
  },
  'TorvekMobileSearch.SupplierProfile': {
    required: ['P_SUP_LOC_NO'],
    answer(call) {
      const supplier = find(call, call.params.P_SUP_LOC_NO);
      // An unknown number gives an empty success here, whereas `known` refuses it for changes.
      if (!supplier) return { success: true, results: [], singles: {} };
      const mfr = brandOf(call.company, supplier);
      // Without a brand there is no manufacturer's number, so `has` says false before any notes
      // are looked up.
      const has = (type: string, number?: string) =>
        !!number && !!supplierText(call.company, type, number).text;
      return {
        success: true,
        results: [row(call, supplier)],
        singles: {
          hasNotebook: has('SL', supplier.SupplierNo),
          hasContactNotebook: has('SC', supplier.SupplierNo),
          hasMfrNotebook: has('MF', mfr?.number),
        },
      };
    },
  },
  'TorvekMobileSupplier.BookmarkedSuppliers': {
    signedIn: 'ULDA',
    required: ['tqLoc'],
    answer(call) {
      const own = bookmarksOf(call.company, call.session.user?.name);
      // Going through the suppliers rather than the bookmarks keeps the directory's order and
      // drops any key that matches no supplier.
      const found = call.company.get(suppliers).filter(({ SupplierNo }) => own.has(bookmark(SupplierNo)));
      const { rows, rows_count } = page(call, found);
      return { rows: rows.map((each) => row(call, each)), rows_count };
    },
  },
  'Supplier.UpdateBookmarkedSupplier': {
    signedIn: 'ULDA',
    required: ['supplierNo', 'action'],
    answer(call) {
      const own = bookmarksOf(call.company, call.session.user?.name);
      // The lookup comes before the change, so an unknown number is refused and doesn't get into
      // the set.
      const { SupplierNo } = known(call, call.params.supplierNo);
      // Any action other than "remove" adds the bookmark.
      if (call.params.action === 'remove') own.delete(bookmark(SupplierNo));
      else own.add(bookmark(SupplierNo));
    },
  },
  'Supplier.Contacts': {
    required: ['P_SUP_LOC_NO'],
    answer(call) {
      const { P_SUP_LOC_NO = '', P_TQ_LOC = '' } = call.params;
      // The list holds the contacts of every branch looked at so far, hence the filter below.
      // Without `P_TQ_LOC` all of them are returned.
      const all = contactsOf(call.company, P_SUP_LOC_NO, P_TQ_LOC);
      const { rows, rows_count } = page(
        call,
        all.filter(({ TQ_LOC }) => !P_TQ_LOC || TQ_LOC === P_TQ_LOC),
      );
      return { rows, rows_total: rows_count };
    },
  },
  'Supplier.Update': {
    signedIn: 'ULDA',
    required: ['action', 'tqLoc', 'supLocNo'],
    answer: updateContact,
  },
};

/**
 * Reading, adding and removing must all build the key here, or a bookmark would not be found
 * again.
 */
const bookmark = (number: string) => `supplier ${number}`;

const find = ({ company }: Call, number?: string) =>
  company.get(suppliers).find(({ SupplierNo }) => SupplierNo === number);

function known(call: Call, number?: string): Supplier {
  const found = find(call, number);
  if (!found) throw new Refusal(GENERAL_ERROR, `There is no supplier ${number}.`);
  return found;
}

/** Whose products a supplier sells, by the supplier's number; most sell what has no manufacturer's name. */
function sellers(company: Company): Map<string, Brand> {
  // A supplier of several brands yields several pairs; the map keeps the last, so the order of
  // `brands` decides which brand its row names.
  const pairs = brands.flatMap((brand) =>
    suppliersOf(company, brand.number).map(({ SupplierNo }): [string, Brand] => [SupplierNo, brand]),
  );
  return new Map(pairs);
}

/**
 * Undefined for a supplier that no brand lists; callers then leave the manufacturer's members
 * empty.
 */
const brandOf = (company: Company, { SupplierNo }: Supplier) => company.get(sellers).get(SupplierNo);

function row(call: Call, supplier: Supplier) {
  const { SupplierNo: number, SupplierName } = supplier;
  const { line1, city, state, postal } = addressOf(supplier);
  const brand = brandOf(call.company, supplier);
  // The seed is the supplier's number, so the invented members belong to the supplier and not to
  // the call. They are drawn in the order written below, so a draw added in between shifts those
  // after it.
  const source = random(`supplier ${number}`);
  // "12345-6789" becomes "12345" and "6789"; without a hyphen the second part stays empty.
  const [zip = '', plusFour = ''] = postal.split('-');
  return {
    SUP_LOC_NO: number,
    SUP_LOC_NAME: SupplierName,
    AP_SUPPLIER_LOC: `${number.slice(0, -1)}0`,
    SUP_ADDR_LINE_1: line1.toUpperCase(),
    SUP_ADDR_LINE_2: '',
    SUP_ADDR_LINE_3: source.chance(0.3) ? 'BUILDING C' : '',
    SUP_CITY: city.toUpperCase(),
    SUP_STATE: state,
    SUP_ZIP: zip,
    SUP_ZIP_PLUS_4: plusFour,
    SUP_COUNTRY: 'UNITED STATES',
    SUP_PHONE_1: supplier.SupplierPhone,
    SUP_PHONE_2: supplier.SupplierSecPhone,
    PO_DOLLAR_MIN: source.pick([0, 50, 100, 250]),
    SUP_CON_CAPABLE: source.chance(0.5) ? 'Y' : 'N',
    SUPPLIER_DEADLINE: source.chance(0.7) ? source.pick(['12:00 PM', '2:00 PM', '4:30 PM']) : '',
    BOOKMARKED: bookmarksOf(call.company, call.session.user?.name).has(bookmark(number)) ? 'Y' : 'N',
    MFR_CTL_NO: brand?.number ?? '',
    MFR_NAME: brand?.name.toUpperCase() ?? '',
    ENTERPRISE_NO: brand ? String(Number(brand.number) + 100_000) : '',
    ENTERPRISE_NAME: brand ? `${brand.name} Holdings`.toUpperCase() : '',
    MFR_SUPPLIER_CONNECT: source.chance(0.5) ? 'Y' : 'N',
    MFR_PO_DOLLAR_MIN: brand ? source.pick([100, 500, 1000]) : 0,
  };
}

type Contact = Record<
  | 'SUP_LOC_NO'
  | 'TQ_LOC'
  | 'SEQUENCE_NO'
  | 'CONTACT_NAME'
  | 'DESCRIPTION'
  | 'CONTACT_TYPE'
  | 'PRI_SEC_CD'
  | 'CONTACT_PHONE_NO'
  | 'CONTACT_FAX_NO'
  | 'CONTACT_PAGER_NO'
  | 'CONTACT_INTNET_ID'
  | 'LAST_UPD_TMSTMP',
  string
>;

/** By supplier; each branch has people of its own there, from the first time that somebody looks. */
function directory(_company: Company) {
  return new Map<string, { branches: Set<string>; contacts: Contact[] }>();
}

/**
 * The position matters in `contactsOf`: the first desk is the primary contact, and the third has
 * neither a name nor an email address.
 */
const DESKS = ['Sales Desk', 'Application Engineering', 'Returns', 'Accounts Receivable'];

/**
 * Returns the kept array itself, not a copy; `updateContact` relies on this when it inserts,
 * replaces or deletes.
 */
function contactsOf(company: Company, number: string, branch: string): Contact[] {
  const all = company.get(directory);
  const kept = all.get(number) ?? { branches: new Set(), contacts: [] };
  all.set(number, kept);
  for (const each of branch ? [branch] : ['AL01', 'TX13']) {
    // A branch is filled once. Without this check, deleted contacts would come back and the others
    // would double.
    if (kept.branches.has(each)) continue;
    kept.branches.add(each);
    const source = random(`${number} ${each}`);
    // Takes the first two to four desks. Sequence numbers run on across the branches of a
    // supplier: after three contacts for AL01, TX13 starts at 4.
    for (const [index, desk] of DESKS.slice(0, source.int(2, 4)).entries()) {
      const { given, family } = personName(source);
      kept.contacts.push({
        SUP_LOC_NO: number,
        TQ_LOC: each,
        SEQUENCE_NO: String(kept.contacts.length + 1),
        CONTACT_NAME: index === 2 ? '' : `${given} ${family}`.toUpperCase(),
        DESCRIPTION: desk,
        CONTACT_TYPE: source.pick(['H', 'L', 'S']),
        PRI_SEC_CD: index ? 'S' : 'P',
        CONTACT_PHONE_NO: phone(source),
        CONTACT_FAX_NO: '',
        CONTACT_PAGER_NO: '',
        CONTACT_INTNET_ID: index === 2 ? '' : email(given, family, `supplier${number}.example`),
        LAST_UPD_TMSTMP: '2024-11-30 08:01:59.000001',
      });
    }
  }
  return kept.contacts;
}

function updateContact(call: Call): void {
  const { params, company } = call;
  const { action, seqNo = '', tqLoc = '', supLocNo = '' } = params;
  // Both checks come before `contactsOf`, which would otherwise generate and keep contacts for
  // whatever number and branch it is given.
  known(call, supLocNo);
  if (!locationOf(company, tqLoc)?.branch) throw new Refusal(GENERAL_ERROR, `${tqLoc} is no branch.`);
  const all = contactsOf(company, supLocNo, tqLoc);
  // The list covers all branches of the supplier, so the sequence number has to match together
  // with the branch.
  const at = all.findIndex(({ SEQUENCE_NO, TQ_LOC }) => SEQUENCE_NO === seqNo && TQ_LOC === tqLoc);
  // Whatever is neither "insert" nor "delete" counts as a replacement and needs a contact that
  // exists.
  if (action !== 'insert' && at < 0) throw new Refusal(GENERAL_ERROR, 'The contact does not exist.');
  if (action === 'delete') return void all.splice(at, 1);
  if (action === 'insert' && !params.contactName) throw new Refusal(GENERAL_ERROR, 'A name is needed.');
  // Deleting leaves gaps, so the next number follows the highest and not the length: 1, 2 and 4
  // give 5. The 0 makes an emptied list start again at 1.
  const last = Math.max(0, ...all.map(({ SEQUENCE_NO }) => Number(SEQUENCE_NO)));
  // A replacement writes the whole record: a parameter left out empties its member, or sets "S"
  // for `PRI_SEC_CD`, instead of keeping the old value.
  const contact: Contact = {
    SUP_LOC_NO: supLocNo,
    TQ_LOC: tqLoc,
    SEQUENCE_NO: action === 'insert' ? String(last + 1) : seqNo,
    CONTACT_NAME: (params.contactName ?? '').toUpperCase(),
    DESCRIPTION: params.desc ?? '',
    CONTACT_TYPE: params.contactType ?? '',
    PRI_SEC_CD: params.priSecCde ?? 'S',
    CONTACT_PHONE_NO: params.phoneNo ?? '',
    CONTACT_FAX_NO: params.faxNo ?? '',
    CONTACT_PAGER_NO: params.pagerNo ?? '',
    CONTACT_INTNET_ID: params.emailAddr ?? '',
    LAST_UPD_TMSTMP: '2025-01-02 08:00:00.000001',
  };
  if (action === 'insert') all.push(contact);
  else all[at] = contact;
}
