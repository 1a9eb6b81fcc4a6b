import { holdMask } from '../../data/request/view-mask';
import { user } from '../../data/session/current';
import { fastFind } from '../../components/lookups';
import { create, define, html, nothing, type Given } from '../../foundation/component';
import { Contacts, type Contact } from '../records/contact';
import { ContactTray } from './contact-tray';

/** Finds a person of an account by name; who may change people adds a missing one, or corrects the chosen one. */
export class ContactSelector extends define(fastFind.CustomerContact, {
  type: 'customer_field_contact_selector',
  settings: {
    pickerTpl: (({ CONTACT_NAME, CONTACT_TYPE_DESC, CONTACT_INTNET_ID }: Contact) =>
      html`<span class="main"
        ><span class="name">${CONTACT_NAME}</span>${
          CONTACT_TYPE_DESC ? html`<span>(${CONTACT_TYPE_DESC})</span>` : nothing
        }<span class="small">${CONTACT_INTNET_ID}</span></span
      >`) as ((record: any) => unknown) | null,
    /** Settings of every tray that it opens. */
    addContactConfig: {} as Given<ContactTray['$settings']>,
  },
}) {
  static source = Contacts;

  #tray: ContactTray | null = null;

  protected override ready() {
    super.ready();
    const add = this.addButton('plus', 'Create Contact', () => this.openTray());
    const edit = this.addButton('pencil-alt', 'Edit Contact', () =>
      // A copy: whoever shows the chosen one compares who comes in their place.
      this.openTray({ title: 'Edit Contact', contactData: this.getSelection()?.deepClone() }),
    );
    // What is typed after a person is for the next field. From there, Shift and Tab lead back to the button.
    this.listen(this.control, 'focus', () => void (edit.tabIndex = -1));
    this.listen(this.control, 'blur', () => void (edit.tabIndex = 0));
    this.follow(
      () => {
        const mayEdit = user.hasAccess('editCustomerContacts') && !this.getExpanded();
        const isChosen = !!this.getSelection();
        return [mayEdit && !isChosen && !!this.getTqLoc() && !!this.getCustomerNo(), mayEdit && isChosen];
      },
      ([mayAdd, mayCorrect]) => {
        add.hidden = !mayAdd;
        edit.hidden = !mayCorrect;
      },
    );
  }

  /** The person who was saved there is then the chosen one. */
  openTray(given: Given<ContactTray['$settings']> = {}) {
    this.#tray?.end();
    this.#tray = create(ContactTray, {
      ...this.getAddContactConfig(),
      ...given,
      tqLoc: this.getTqLoc() ?? '',
      customerNo: this.getCustomerNo() ?? '',
      destroyOnHide: true,
    });
    this.#tray.on('save_successful', (_tray, contact) => void this.#take(contact));
    // Whoever looks whether they have arrived finds them.
    this.#tray.on('unanswered', () => void this.getStore()?.reload());
    this.#tray.show();
  }

  async #take(contact: Contact) {
    const { CONTACT_ID: id } = contact;
    const store = this.getStore();
    if (!store) return;
    // Whoever went on meanwhile would go without them.
    const { success, records } = await store.reload().finally(holdMask());
    if (this.isEnded) return;
    // Whoever is missing in the list would be added once more.
    const isListed = success && records.some(({ CONTACT_ID }) => CONTACT_ID === id);
    if (!isListed) store.loadData([...store.allRows.filter(({ CONTACT_ID }) => CONTACT_ID !== id), contact]);
    this.setValue(id);
  }

  override end() {
    this.#tray?.end();
    super.end();
  }
}
