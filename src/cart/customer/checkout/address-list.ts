/*
 * Shows the address book with one entry marked, and lets people choose, edit, delete or make an
 * entry the default. Tapping only changes the chosen id; adding and editing are handed to
 * callbacks of the owner. Deleting and setting the default go to the account service from here,
 * after the entry has been caught up with, and the owner hears of them once they are saved.
 */
import { isAnother } from '../../../components/catch-up';
import { lines } from '../../../components/displays/contact';
import { cityOf } from '../../../components/displays/displays';
import { List } from '../../../components/list/list';
import { submit } from '../../../components/submit';
import type { BookAddress } from '../../../data/common/address-book';
import { accountProfile } from '../../../data/services/account-profile';
import { user } from '../../../data/session/current';
import { bindings, define, element, html, nothing } from '../../../foundation/component';
import { Button } from '../../../foundation/controls';
import { chosenMark } from './chosen';
import { catchUpEntry, takeUsualAddress } from './usual-address';

/** The customer's address book, in which one entry is chosen. */
export class AddressList extends define(List<BookAddress>, {
  type: 'om_list_addresses',
  settings: {
    striped: true,
    /** The id of the chosen entry. */
    chosen: null as string | null,
    edit: null as ((address: BookAddress) => unknown) | null,
    add: null as (() => unknown) | null,
    /** An entry is the default from now on. */
    becameDefault: null as ((address: BookAddress) => unknown) | null,
    deleted: null as ((address: BookAddress) => unknown) | null,
  },
  eConfig: {
    pullRefresh: {},
    btnAdd: element(Button, { text: 'Add New Address', icon: 'plus', kind: 'bare' }),
  },
}) {
  static bindings = bindings<AddressList>({
    // Reads the chosen id once and returns a test for single entries, which row() calls for its
    // mark. While chosen is null, no entry with an id matches.
    marked: (me) => {
      const chosen = me.getChosen();
      return ({ ADDRESS_ID }: BookAddress) => ADDRESS_ID === chosen;
    },
    swipeActions: (me) => [
      {
        text: 'Edit',
        icon: 'pencil-alt',
        // The entry itself says whether it may be changed; the owner's callback is optional, so
        // without one a tap does nothing.
        when: ({ CAN_EDIT }: BookAddress) => CAN_EDIT,
        handler: (address: BookAddress) => me.getEdit()?.(address),
      },
      {
        text: 'Delete',
        icon: 'trash-alt',
        kind: 'stop',
        when: ({ CAN_DELETE }: BookAddress) => CAN_DELETE,
        handler: (address: BookAddress) => me.#delete(address),
      },
      {
        text: 'Set\nDefault',
        icon: 'check',
        kind: 'go',
        // The entry that is the default already doesn't offer this.
        when: ({ IS_DEFAULT }: BookAddress) => !IS_DEFAULT,
        handler: (address: BookAddress) => me.#makeDefault(address),
      },
    ],
    btnAdd: { handler: (me) => () => me.getAdd()?.() },
  });

  protected override row(address: BookAddress) {
    const { NAME, IS_DEFAULT, COUNTRY_NAME, LINE_1, LINE_2, LINE_3, COUNTY_NAME } = address;
    return html`${chosenMark(this.getMarked()!(address))}
      <div>
        <div class="sum">
          <span class="name">${NAME}</span>${IS_DEFAULT ? html`<span class="small">DEFAULT</span>` : nothing}
        </div>
        ${lines(COUNTRY_NAME, LINE_1, LINE_2, LINE_3, cityOf(address), COUNTY_NAME)}
      </div>`;
  }

  /**
   * Nothing is sent or shipped by a tap: AddressManager reads the chosen id when it saves.
   */
  protected override onListItemTap({ ADDRESS_ID }: BookAddress) {
    this.setChosen(ADDRESS_ID);
  }

  #delete(address: BookAddress) {
    const entry = { mroUserID: user.userId, addressID: address.ADDRESS_ID };
    return submit({
      // Catches up with the entry first. If it turns out to be another address by its LINE_1, no
      // delete is sent and the answer is a plain failure, so nobody deletes an address they
      // haven't seen.
      send: async () =>
        (await isAnother(address, 'LINE_1', () => catchUpEntry(address)))
          ? { success: false }
          : accountProfile.deleteUserAddress(entry),
      // The owner is told while the entry is still in the store. AddressManager therefore leaves
      // out the deleted id itself when it looks for another address to ship to.
      saved: () => {
        this.getDeleted()?.(address);
        // Until the list has loaded again, people would delete it a second time.
        this.getStore()?.removeSame(address);
      },
    });
  }

  #makeDefault(address: BookAddress) {
    return submit({
      send: async () => {
        // Must come before the body is built, because fetchServerData() reads the entry as it is
        // then.
        await catchUpEntry(address);
        // The named fields follow the spread, so they win over fields of the same name from the
        // entry.
        return accountProfile.updateUserAddress({
          ...address.fetchServerData(),
          addressID: address.ADDRESS_ID,
          defaultFlag: 'Y',
          mroUserID: user.userId,
        });
      },
      // The new default also becomes the chosen entry, and AddressManager ships the order to it
      // through becameDefault.
      saved: () => {
        takeUsualAddress('shipping', address);
        this.setChosen(address.ADDRESS_ID);
        this.getBecameDefault()?.(address);
      },
    });
  }
}
