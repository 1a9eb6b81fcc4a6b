/*
 * Lists specimens of the customer components, filled with sample rows from memory. The session is
 * set before the list is built, and the rows go through the same record models that the real lists
 * use. An entry is either a call of specimen, with settings and further states, or a title with a
 * screen function, which creates its component only when called.
 */
import { create } from '../foundation/component';
import { specimen, type Specimen } from '../foundation/testing/specimen';
import { session } from '../data/session/current';
import { Store } from '../data/store';
import '.';
import { ContactSelector } from './contacts/contact-selector';
import { ContactTray } from './contacts/contact-tray';
import { NotebookText } from '../components/notebooks';
import { CustomerNotebook } from './notebook/customer-notebook';
import { CustomerProduct } from './products/customer-product';
import { ProductExclusionList, ProductExclusions } from './products/product-exclusions';
import { CustomerProducts, CustomerProductsShort } from './products/product-lists';
import { Contact } from './records/contact';
import { CustomerResult } from './records/customer-result';
import { CustomerList } from './search/customer-list';

// OP_ORDER_ENTRY_UPD is one of the two codes that editCustomerContacts names; the import of '.'
// above contributes that permission.
session.setUserFacade({ sessionId: 'S', user: { accessControl: { OP_ORDER_ENTRY_UPD: 'Y' } } });

const ida = {
  TQ_LOC: 'TX13',
  CUSTOMER_NO: '10000100',
  SEQUENCE_NO: 1,
  CONTACT_NAME: 'IDA MARLOWE',
  CONTACT_TYPE: 'B',
  CONTACT_TYPE_DESC: 'Buyer',
  CONTACT_PHONE_NO: '5550140031',
  CONTACT_INTNET_ID: 'ida.marlowe@larkfield.example',
};
const account = { tqLoc: 'TX13', customerNo: '10000100' };
/**
 * Two people who differ in nothing but SEQUENCE_NO, 1 and 2. Each call makes a store of its own,
 * so specimens don't share one.
 */
const people = () => new Store({ model: Contact, data: [ida, { ...ida, SEQUENCE_NO: 2 }] });

const mill = {
  TQ_LOC: 'GA03',
  CUSTOMER_NO: '110877',
  CUSTOMER_NAME: 'HARROW JUNCTION MINING & AGGREGATES, NORTH YARD',
  NATL_ACCT_NO: '004417',
  ADDR_LINE_1: '2200 Old Railroad Avenue',
  CITY: 'Harrow Junction',
  STATE: 'GA',
  ZIP: '30955',
  SALES_YTD: 204116.4,
  IS_BOOKMARKED: 'Y',
};
/**
 * The second row takes over whatever it doesn't name: its CUSTOMER_NO is empty, but it still has
 * NATL_ACCT_NO 004417, the address and the sales of the first.
 */
const accounts = [mill, { ...mill, CUSTOMER_NO: '', CUSTOMER_NAME: 'TESSALY FOODS', IS_BOOKMARKED: 'N' }];

const bearing = {
  ITEM_NO: '00471182',
  MFR_NAME: 'HALVORN',
  MFG_PART_NO: '6205-2RS C3',
  thumbNailImagePath: '/torvek3/fsdb/images/item/bearing-00471182.svg',
  UNIT_PRICE: 11.84,
};
/**
 * The rows go through CustomerProduct.read because they have the server's column names: MFR_NAME
 * becomes manufacturerName, for instance, and passes through toProperCase on the way. The products
 * of one store are all alike.
 */
const products = (count: number) =>
  new Store({
    model: CustomerProduct,
    data: Array.from({ length: count }, () => CustomerProduct.read(bearing)),
  });

/**
 * Values are taken by position, so their order must match the names below. The last column covers
 * the cases of the GP% cell: 12.5 gets a percent sign, 0 and null get none.
 */
const exceptions = [
  ['BALL BEARINGS, DEEP GROOVE', 'Y', '00417', 12.5],
  ['GEARBOXES', '', '01180', 0],
  ['ADHESIVES (ANAEROBIC)', 'N', '00900', null],
].map(([MBP_PRODUCT_GROUP_DESC, MBP_SKIP_LOCK_PRICING, MBP_SUPPLIER_NO, MBP_GROSS_PROFIT_PCT]) => ({
  MBP_PRODUCT_GROUP_DESC,
  MBP_SKIP_LOCK_PRICING,
  MBP_SUPPLIER_NO,
  MBP_GROSS_PROFIT_PCT,
}));

const notebook = NotebookText.read({
  NOTEBOOK_TEXT: 'Call before delivery.\nThe gate is closed after 3 PM.',
});

/**
 * The value of the first specimen is put together from the first person's TQ_LOC, CUSTOMER_NO and
 * SEQUENCE_NO: TX13, 10000100 and 1 give TX1310000100-1. Change one of them in ida and this must
 * follow.
 */
export default [
  specimen(
    'Contact of an account',
    ContactSelector,
    { ...account, placeholder: 'Contact', store: people(), value: 'TX1310000100-1' },
    { empty: { value: null } },
    true,
  ),
  { title: 'A contact', screen: () => create(ContactTray, { ...account, contactData: ida, open: true }) },
  specimen(
    'Accounts',
    CustomerList,
    { store: new Store({ model: CustomerResult, data: accounts }), height: 220 },
    {},
    true,
  ),
  specimen('Products of a customer', CustomerProducts, { store: products(2), height: 150 }, {}, true),
  specimen(
    'The first three of them',
    CustomerProductsShort,
    { store: products(9) },
    { empty: { store: products(1) } },
    true,
  ),
  specimen(
    'Exceptions of an agreement',
    ProductExclusionList,
    { store: new ProductExclusions({ data: exceptions }), height: 260 },
    {},
    true,
  ),
  {
    title: 'Notebook of a customer',
    // The element is put into the body here, and append returns nothing, whereas the screen of a
    // contact returns its component.
    screen: () => document.body.append(create(CustomerNotebook, { notebook, height: '100vh' }).el),
  },
] satisfies Specimen[];
