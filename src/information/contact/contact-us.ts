/*
 * Puts together the page with the company's addresses and phone numbers, which it takes from the
 * settings. On a screen that isn't wide, the ways to get in touch stand on the page too, without
 * the first of them. The two displays take nothing from the page and share no state.
 */
import { lines, phoneLink } from '../../components/displays/contact';
import { facts } from '../../components/displays/labelled';
import { Tools } from '../../components/tools/tools';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { officePhones, offices } from '../settings';
import { ways } from './ways';

/**
 * Added as the last line of both addresses.
 */
const country = 'United States';

class Offices extends define(Display, { type: 'corporateofficeaddresses' }) {
  static css = 'section';
  override template() {
    return html`<h2 class="heading">Corporate Office Addresses</h2>
      <div class="lead">
        ${icon('envelope')}
        <div>${lines(...offices.mailing, country)}</div>
      </div>
      <div class="lead">
        ${icon('building')}
        <div>${lines(...offices.street, country)}</div>
      </div>`;
  }
}

class PhoneNumbers extends define(Display, { type: 'phonenumbers' }) {
  static css = 'section';
  /**
   * The remarks "(toll-free)" and "(fax)" stand outside the links, so they are no part of the
   * number that a link is given.
   */
  override template() {
    return html`<h2 class="heading">Phone Numbers</h2>
      ${facts([
        ['Help', html`${phoneLink(officePhones.help)} (toll-free)`],
        ['Corporate Office', phoneLink(officePhones.office)],
        ['Marketing', phoneLink(officePhones.marketing)],
        ['Human Resources', html`${phoneLink(officePhones.peopleFax)} (fax)`],
      ])}`;
  }
}

/** Where the company's head office is, and how to write to it. */
export class ContactUs extends define(Container, {
  type: 'contactus',
  settings: { title: 'Contact Us', scrollable: true },
  eConfig: {
    /** Where there is no room for them beside the page. */
    ways: element(Tools, { cls: 'form', subject: ways, tools: ways.slice(1) }),
    offices: element(Offices),
    phones: element(PhoneNumbers),
  },
}) {
  static css = 'paper';
  static bindings = bindings<ContactUs>({ ways: () => !screen.isWide });
}
