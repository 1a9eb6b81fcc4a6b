import { number, presence, check, record, text } from '../../data/record';
import { user } from '../../data/session/current';
import { isMailAddress } from '../../foundation/text';

const needed = (message: string) => text({ validators: [presence(message)] });

/** Who writes to the company. */
export class ContactMessage extends record('contact message', {
  name: needed('Name is required'),
  email: text({
    validators: [presence('Email address is required'), check(isMailAddress, 'Email address is not valid')],
  }),
  companyName: needed('Company name is required'),
  address: needed('Address is required'),
  city: needed('City is required'),
  state: needed('State is required'),
  zip: needed('Postal code is required'),
  phone: needed('Phone is required'),
  fax: text(),
}) {}

/** A question or a complaint for one of the departments. */
export class Comment extends record(
  'contact comment',
  { contactType: text({ default: 'torvekIndustries' }), comments: needed('Please provide a comment') },
  { base: ContactMessage },
) {}

/** By which of its numbers a part is named, and where the server wants that to stand. */
const numberFields = { s: 'sku', i: 'itemNo', m: 'mfrPartNo' } as const;

/** Asks what a part costs. */
export class RequestQuote extends record(
  'quote request',
  {
    qty: number({
      allowNull: true,
      validators: [
        presence('Quantity is required'),
        check((quantity) => quantity === null || Number.isInteger(quantity), 'Quantity is a whole number'),
      ],
    }),
    partNo: needed('Part Number is required'),
    partNumberType: text({ default: 's' }),
    comments: text(),
    addlDesc: text(),
  },
  { base: ContactMessage },
) {
  /** What is sent. */
  fetchRequest() {
    const field = numberFields[this.partNumberType as keyof typeof numberFields];
    return { ...this.getData(), contactType: 'requestQuote', [field]: this.partNo };
  }
}

/** Customers needn't write what the company knows of them. */
export function sender() {
  const known = user.customerInfo;
  return (
    known && {
      name: known.contactName,
      email: known.email,
      companyName: known.companyName,
      phone: known.contactPhone,
      address: known.shippingAddr1,
      city: known.shippingCity,
      state: known.shippingState,
      zip: known.shippingPostalCode,
    }
  );
}
