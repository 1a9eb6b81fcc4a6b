/*
 * Draws an account's address block and its contact block for the snapshot. Both displays take the
 * whole customer detail page, render nothing while it is null, and pass their words and a list of
 * keys to `reach`, where false stands for a key that doesn't apply. They hold no state of their
 * own: a tap goes back to the page, to the map or to the device. National accounts branch off in
 * both, with a code for an address and a contact from other data.
 */
import type { Point } from '../../device/abilities';
import { device } from '../../device/device';
import { user } from '../../data/session/current';
import { showDirections, showOnMap } from '../../components/directions';
import { cityLine, dialled, lines, mailAddress } from '../../components/displays/contact';
import { reach, type Key } from '../../components/displays/reach';
import { define, Display, html } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import type { CustomerDetail } from './customer-detail';

/** Of the three lines the one that leads there: others name a plant or a dock. */
export function streetOf({ ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3 }: Record<string, string | undefined>) {
  const isStreet = (line?: string) => !!line && /^[\dR]/.test(line);
  return [ADDR_LINE_3, ADDR_LINE_2].find(isStreet) ?? ADDR_LINE_1 ?? '';
}

function openMap(profile: Record<string, string | undefined>, position: Point | null) {
  const { CUSTOMER_NAME, CITY, STATE, ZIP } = profile;
  // `join` writes a missing part as an empty string, so the commas stay: a street alone gives "1
  // MILL RD,,,".
  const place = [streetOf(profile), CITY, STATE, ZIP].join(',');
  return device.isNative
    ? showDirections(position ?? place)
    : showOnMap([CUSTOMER_NAME, place].filter(Boolean).join(' '));
}

/** Where an account is, and what staff do with it. */
export class AccountHeader extends define(Display, { type: 'customer_header' }) {
  static css = 'section';

  override template(page: CustomerDetail | null) {
    if (!page) return html``;
    const { profile, account } = page;
    const isBookmarked = page.getIsBookmarked();
    const keys: (Key | false)[] = [
      !account.isNational && {
        text: 'Map',
        icon: 'map-marker-alt',
        // The position is read at the tap, so one found after this render still counts.
        handler: () => openMap(profile, page.position),
      },
      // Alerts go by customer numbers.
      !account.isNational &&
        user.hasAccess('AM_ALERTS_UPD') && {
          text: 'Alerts',
          icon: 'bell',
          news: page.getUnreadAlerts() > 0 ? 'Unread' : null,
          handler: () => page.openAlerts(),
        },
      {
        text: 'Bookmark',
        icon: isBookmarked ? 'bookmark' : 'bookmark-outline',
        isOn: isBookmarked,
        handler: () => page.toggleBookmark(),
      },
    ];
    return reach(this.#words(page), keys);
  }

  #words({ account, profile }: CustomerDetail) {
    if (account.isNational)
      return html`<div>National Account</div>
        <div class="name code">${account.key}</div>`;
    const { ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3, CITY, STATE, ZIP } = profile;
    const address = [ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3].map((line) => line && toProperCase(line));
    // A state or ZIP alone is not enough for an address; a city without any address line is.
    if (!address.some(Boolean) && !CITY) return 'No Customer Data Found';
    return html`${lines(...address, cityLine(toProperCase(CITY ?? ''), STATE, ZIP))}`;
  }
}

/** The server may write a telephone number as a number. */
const known = (...values: readonly (string | number | null | undefined)[]) => {
  // Numbers become text before trimming, and null or blanks fall through to the next value.
  const value = values.map((each) => String(each ?? '').trim()).find(Boolean) ?? '';
  // Compared in lower case, so "Not Available" also ends up empty and its key is dropped.
  return value.toLowerCase() === 'not available' ? '' : value;
};

/** Who looks after an account, and how to reach them. */
export class Representative extends define(Display, { type: 'customer_representative' }) {
  static css = 'section hair';

  override template(page: CustomerDetail | null) {
    if (!page) return html``;
    const { isNational } = page.account;
    // Without a manager the empty object leaves each field undefined, and the name reads "None".
    const contact = isNational ? (page.data.corpPrimaryAccountManager ?? {}) : page.profile;
    const phone = dialled(known(contact.ACCT_REP_PHONE, contact.PHONE));
    const email = known(contact.TORVEK_REP_EMAIL, contact.CONTACT_INTNET_ID).toLowerCase();
    // False in a browser and empty without a number; either drops both Call and Text.
    const call = device.isNative && phone;
    // Returns a handler, so nothing opens while the keys are being built.
    const open = (address: string) => () => void device.browser.open(address, { isSystem: true });
    const name = toProperCase((isNational ? contact.CONTACT_NAME : contact.ACCT_REP_NAME) ?? '');
    return reach(
      html`<div class="soft small">${isNational ? 'ACCOUNT MANAGER' : 'TORVEK REP'}</div>
        ${name || 'None'}`,
      [
        !!email && { text: 'Email', icon: 'envelope', handler: open(mailAddress(email)) },
        !!call && { text: 'Call', icon: 'phone', handler: open(`tel:${phone}`) },
        !!call && !isNational && { text: 'Text', icon: 'comment-alt', handler: open(`sms:${phone}`) },
      ],
    );
  }
}
