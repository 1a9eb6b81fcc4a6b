/*
 * Pairs a menu for reaching the company, headed by a phone number for assistance, with a second
 * place for the page chosen from it. ContactUs is configured for that place while nothing is
 * chosen, under the hash of goToContact, which is also where the first entry of `ways` leads.
 */
import { MasterNavContainer } from '../../components/navigation';
import { phoneLink } from '../../components/displays/contact';
import { Tools } from '../../components/tools/tools';
import { customerServicePhone } from '../../foundation/settings';
import { Container, define, Display, element, html } from '../../foundation/component';
import { goToContact } from '../links';
import { ContactUs } from './contact-us';
import { ways } from './ways';

class Assistance extends define(Display, { type: 'assistance' }) {
  static css = 'section';
  override template() {
    return html`For Assistance Call Us 24/7
      <div>${phoneLink(customerServicePhone)}</div>`;
  }
}

/**
 * `ways` goes in twice, as the list of tools and as their subject; none of its routes reads the
 * subject.
 */
class ContactNav extends define(Container, {
  type: 'contactusnav',
  settings: { title: 'Contact Us', scrollable: true },
  eConfig: {
    assistance: element(Assistance),
    ways: element(Tools, { cls: 'form', subject: ways, tools: ways }),
  },
}) {}

/** The ways to reach the company beside the one that was chosen. */
export class ContactView extends define(MasterNavContainer, {
  type: 'tabletcontactus',
  eConfig: {
    titlebar: null,
    master: element(ContactNav),
    unchosen: element(ContactUs, { route: goToContact.hash() }),
  },
}) {}
