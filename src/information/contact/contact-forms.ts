/*
 * Builds the pages for a comment and for a quote from shared groups of inputs. The groups of a
 * form edit one record between them, so a value typed in any group is in the message that is sent.
 * The button in the footer calls the page's send, which hands the form to submit together with the
 * operation for that kind of message. While a page is open, the details of the sender follow the
 * account that the customer acts for.
 */
import {
  Code,
  Email,
  FieldRow,
  FormFooter,
  inputsOf,
  NumberField,
  Radio,
  Select,
  Text,
  TextArea,
} from '../../components/fields';
import { finishAsGuest } from '../../components/for-guests';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { session } from '../../data/session/current';
import { bindings, Container, define, element } from '../../foundation/component';
import { fromAbroad } from '../../foundation/phone-number';
import { contact } from '../operations';
import { Comment, ContactMessage, RequestQuote, sender } from './contact-message';

const person = inputsOf(ContactMessage);
const comment = inputsOf(Comment);
const quote = inputsOf(RequestQuote);

/**
 * Both the conversion and the field's own limit use this, so a number is shortened exactly when it
 * would otherwise be refused.
 */
const longestPhone = 15;

/** Of a number that is too long as it reads, the digits stay, those of an extension behind an "x". */
function shortPhone(text: string) {
  const phone = fromAbroad(text);
  if (phone.length <= longestPhone) return phone;
  // "(205) 555-0100 ext. 4521" first becomes "2055550100ext4521" and then "2055550100x4521". The
  // order matters: the blank and the dot must be gone before "ext" stands right in front of a
  // digit. The result may still be too long, which is left to the field's limit.
  return phone.replace(/[\s().-]/g, '').replace(/ext[a-z]*(?=\d)/i, 'x');
}

class Person extends define(person.Form, {
  type: 'contact_person',
  settings: { label: 'Personal Information' },
  eConfig: {
    txtName: person(Text, 'name', { placeholder: 'Name', autocomplete: 'name' }),
    txtEmail: person(Email, 'email', { placeholder: 'Email', autocomplete: 'email' }),
    txtCompany: person(Text, 'companyName', { placeholder: 'Company', autocomplete: 'organization' }),
    txtPhone: person(Text, 'phone', {
      placeholder: 'Phone',
      maxLength: longestPhone,
      strConvert: shortPhone,
      autocomplete: 'tel',
    }),
    txtFax: person(Text, 'fax', { placeholder: 'Fax' }),
  },
}) {
  protected override ready() {
    super.ready();
    // A customer who acts for another account writes for that one; what they have typed themselves stays.
    this.followChange(sender, (now, before) => {
      // The sender's details include the address, so the fields of Place are kept up to date from
      // here too.
      const message = this.getValue();
      // A value that still equals what the former account supplied is replaced; anything else was
      // typed and stays. A detail which that account lacked counts as empty text, so a blank field
      // gets filled. With no former account there is nothing to compare, and the message is left
      // alone.
      for (const [name, known] of Object.entries(before ?? {}))
        if (message.get(name) === (known ?? '')) message.set({ [name]: now?.[name as keyof typeof now] });
    });
  }
}

class Place extends define(person.Form, {
  type: 'contact_place',
  settings: { label: 'Address' },
  eConfig: {
    txtAddress: person(Text, 'address', { placeholder: 'Address', autocomplete: 'address-line1' }),
    txtCity: person(Text, 'city', { placeholder: 'City', autocomplete: 'address-level2' }),
    row: element(FieldRow),
    txtState: person(Text, 'state', { placeholder: 'State' }),
    txtZip: person(Code, 'zip', { placeholder: 'Zip Code', maxLength: 10, autocomplete: 'postal-code' }),
  },
  eLayout: ['txtAddress', 'txtCity', { name: 'row', children: ['txtState', 'txtZip'] }],
}) {
  static bindings = bindings<Place>({
    // In Australia most states have three letters.
    txtState: { maxLength: () => (session.env === 'BRELDA' ? 3 : 2) },
  });
}

/**
 * Each value is also the name of the operation that CommentPage calls, so the two must change
 * together.
 */
const departments = [
  { text: 'Torvek Industries', value: 'torvekIndustries' },
  { text: 'Human Resources', value: 'humanResources' },
  { text: 'Supplier Portal Feedback', value: 'supplierPortalFeedback' },
] as const;

class CommentForm extends define(comment.Form, {
  type: 'contact_comment',
  eConfig: {
    selDepartment: comment(Select, 'contactType', { label: 'Department', options: departments }),
    person: element(Person),
    place: element(Place),
    txtComments: comment(TextArea, 'comments', { placeholder: 'Comments' }),
  },
}) {}

/**
 * A quantity is judged twice: the field takes 1 to 99,999, and the record insists on a whole
 * number. So 12.5 passes the first and fails the second.
 */
class Part extends define(quote.Form, {
  type: 'quote_part',
  settings: { label: 'Quote Information' },
  eConfig: {
    row: element(FieldRow),
    numQty: quote(NumberField, 'qty', { placeholder: 'Qty', minValue: 1, maxValue: 99_999, flex: 1 }),
    txtPartNo: quote(Text, 'partNo', { placeholder: 'Part Number', flex: 3 }),
    rdoType: quote(Radio, 'partNumberType', {
      errorName: 'Part Number',
      options: [
        { text: 'SKU', value: 's' },
        { text: 'Item Number', value: 'i' },
        { text: 'Manufacturer Part', value: 'm' },
      ],
    }),
  },
  eLayout: [{ name: 'row', children: ['numQty', 'txtPartNo'] }, 'rdoType'],
}) {}

class QuoteForm extends define(quote.Form, {
  type: 'contact_quote',
  eConfig: {
    person: element(Person),
    place: element(Place),
    part: element(Part),
    txtDescription: quote(TextArea, 'addlDesc', { placeholder: 'Addtional Description' }),
    txtComments: quote(TextArea, 'comments', { placeholder: 'Comments' }),
  },
}) {}

/** Writes to the company; what was sent leaves the page. */
abstract class ContactPage extends define(Container, {
  type: 'contactform',
  settings: { scrollable: true },
  eConfig: { footer: element(FormFooter) },
}) {
  static bindings = bindings<ContactPage>({
    footer: { btnSave: (me) => ({ text: 'Send', handler: () => me.send() }) },
  });

  protected override ready() {
    super.ready();
    finishAsGuest(this);
  }

  /**
   * Subclasses supply the form as well as this, since sending reads the record from it.
   */
  abstract send(): Promise<unknown>;
}

const done = 'Message sent successfully';

export class CommentPage extends define(ContactPage, {
  type: 'contact_comment_page',
  settings: { title: 'Contact Form' },
  eConfig: { form: element(CommentForm) },
}) {
  override send() {
    // The chosen department picks the operation: "humanResources" calls contact.humanResources.
    // The cast hides a wrong name from the type checker, so the list of departments has to keep to
    // names that exist.
    const send = (edited: Comment) =>
      sendNew('message', edited, (options) =>
        contact[edited.contactType as keyof typeof contact](edited.getData(), options),
      );
    return submit<Comment>({ form: this.getForm()!, send, done, leave: this });
  }
}

export class QuotePage extends define(ContactPage, {
  type: 'contact_quote_page',
  settings: { title: 'Request a Quote' },
  eConfig: { form: element(QuoteForm) },
}) {
  override send() {
    // The request isn't sent as it is edited: fetchRequest repeats the part number under the name
    // that its type calls for. With type "m", "6205" goes out as mfrPartNo too.
    const send = (edited: RequestQuote) =>
      sendNew('request', edited, (options) => contact.requestQuote(edited.fetchRequest(), options));
    return submit<RequestQuote>({ form: this.getForm()!, send, done, leave: this });
  }
}
