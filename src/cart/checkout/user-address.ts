/*
 * Shows an address as a form and sends it to the account profile when the save button of the
 * footer is tapped. An entry with an ID is updated, one without is inserted as new. Once submit
 * reports success, the saved callback is told.
 */
import { fieldPanel } from '../../components/field-panels';
import { Checkbox, FormFooter, inputsOf } from '../../components/fields';
import { submit } from '../../components/submit';
import { BookAddress } from '../../data/common/address-book';
import { accountProfile } from '../../data/services/account-profile';
import { user } from '../../data/session/current';
import { bindings, define, element } from '../../foundation/component';

const address = inputsOf(BookAddress);

/** A new entry of the address book, or a copy of one that is there. */
export class UserAddress extends define(address.Form, {
  type: 'om_form_user_address',
  settings: { scrollable: true, saved: null as (() => unknown) | null },
  eConfig: {
    chkDefault: address(Checkbox, 'IS_DEFAULT', { label: 'Default Address' }),
    address: element(fieldPanel.Address, { txtContactName: null, txtLine3: null, phonePanel: null }),
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<UserAddress>({
    address: { tqLoc: (me) => me.getValue().TQ_LOC },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  /** The title bar names it. */
  protected override showLabel() {}

  async #save() {
    const isSaved = await submit<BookAddress>({
      form: this,
      send: (entry) => {
        // The ID is taken out of the data, so that an insert goes without the field; an update
        // puts it back in.
        const { addressID, ...data } = entry.fetchServerData() as Record<string, unknown>;
        const fields = { ...data, mroUserID: user.userId };
        return addressID
          ? accountProfile.updateUserAddress({ ...fields, addressID })
          : accountProfile.insertUserAddress(fields);
      },
      // The answer names the ID differently from the record. An answer without one adds no field,
      // so an ID already there is not overwritten with nothing.
      made: ({ addressID }) => (addressID ? { ADDRESS_ID: addressID } : {}),
      leave: this,
    });
    // Runs after a successful save alone, and may be left null.
    if (isSaved) this.getSaved()?.();
  }
}
