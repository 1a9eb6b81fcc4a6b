import { create } from '../foundation/component';
import { specimen, type Specimen } from '../foundation/testing/specimen';
import { session } from '../data/session/current';
import { Store } from '../data/store';
import '.';
import { ContactSelector } from './contacts/contact-selector';
import { ContactTray } from './contacts/contact-tray';
import { Contact } from './records/contact';
import { CustomerResult } from './records/customer-result';
import { CustomerList } from './search/customer-list';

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
const accounts = [mill, { ...mill, CUSTOMER_NO: '', CUSTOMER_NAME: 'TESSALY FOODS', IS_BOOKMARKED: 'N' }];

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
] satisfies Specimen[];
