/*
 * Edits one entry of the customer's address book and sends it to the server. The form works from
 * the given entry, and the footer's button starts the saving: a known entry is brought up to date
 * and updated, a new one is inserted. Afterwards a default address becomes the customer's usual
 * one, and whoever opened the page is told through `saved`.
 */
import { fieldPanel } from '../../../components/field-panels';
import { Checkbox, FormFooter, inputsOf } from '../../../components/fields';
import { sendNew } from '../../../components/send-new';
import { submit } from '../../../components/submit';
import { BookAddress } from '../../../data/common/address-book';
import { accountProfile } from '../../../data/services/account-profile';
import { user } from '../../../data/session/current';
import { bindings, Container, define, element } from '../../../foundation/component';
import { catchUpEntry, findEntry, takeUsualAddress } from './usual-address';

/**
 * Ties the inputs below to fields of BookAddress by name.
 */
const address = inputsOf(BookAddress);

class UserAddressForm extends define(address.Form, {
  type: 'om_form_user_address',
  eConfig: {
    chkDefault: address(Checkbox, 'IS_DEFAULT', { label: 'Default Address' }),
    address: element(fieldPanel.Address, {
      txtContactName: null,
      // The address book doesn't keep it.
      postalCodePanel: { txtPlusFour: null },
      phonePanel: null,
    }),
  },
}) {
  static bindings = bindings<UserAddressForm>({ address: { tqLoc: (me) => me.getValue().TQ_LOC } });
}

/** Edits an entry of the address book, or a new one. */
export class UserAddress extends define(Container, {
  type: 'om_page_user_address',
  settings: {
    scrollable: true,
    entry: null as BookAddress | null,
    saved: null as (() => unknown) | null,
  },
  eConfig: { form: element(UserAddressForm), footer: element(FormFooter, { btnCancel: null }) },
}) {
  static bindings = bindings<UserAddress>({
    form: { original: (me) => me.getEntry() },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  /**
   * Hands the steps of saving to `submit`: what to send, what to do once it is saved, and what the
   * reply adds to the entry.
   */
  #save() {
    return submit<BookAddress>({
      form: this.getForm()!,
      send: async (entry) => {
        // Must come before the data is read in the next step: the entry is sent as a whole, and
        // values read earlier would undo what another device has changed. A new entry has no
        // ADDRESS_ID and nothing to catch up with.
        if (entry.ADDRESS_ID) await catchUpEntry(entry);
        // The id is taken out because it decides the way: with one the entry is updated, without
        // one it is inserted, and then `findEntry` can look in the book whether an unanswered
        // insert has arrived.
        const { addressID, ...data } = entry.fetchServerData() as Record<string, unknown>;
        const fields = { ...data, mroUserID: user.userId };
        return addressID
          ? accountProfile.updateUserAddress({ ...fields, addressID })
          : sendNew(
              'address',
              entry,
              (options) => accountProfile.insertUserAddress(fields, options),
              findEntry(entry),
            );
      },
      // The usual address is taken over first, so that the caller's callback already finds the
      // customer's new data.
      saved: () => {
        const entry = this.getEntry()!;
        if (entry.IS_DEFAULT) takeUsualAddress('shipping', entry);
        this.getSaved()?.();
      },
      // Translates the id of the reply into the record's own field; a reply without one yields an
      // empty object.
      made: ({ addressID }) => (addressID ? { ADDRESS_ID: addressID } : {}),
      leave: this,
    });
  }
}
