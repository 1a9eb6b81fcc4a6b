/*
 * Lists the bookmarked accounts of one customer type, and lets go of an account when its bookmark
 * is taken away.
 */
import { bindings, define } from '../../foundation/component';
import { bookmarked, type CustomerResult } from '../records/customer-result';
import { CustomerList, openSnapshot } from './customer-list';

/** The accounts that the person has bookmarked. */
export class BookmarkList extends define(CustomerList, {
  type: 'customer_list_bookmarked',
  settings: { open: openSnapshot, loadOnPainted: true, emptyText: 'No bookmarks yet' },
}) {
  static bindings = bindings<BookmarkList>({ store: (me) => bookmarked[me.getCustomerType()] });

  protected override async toggleBookmark(customer: CustomerResult) {
    await super.toggleBookmark(customer);
    // The flag is looked at only after the toggle has finished, since it changes on the way. If it
    // is still set, the row stays.
    if (!customer.IS_BOOKMARKED) this.getStore()?.remove(customer);
  }
}
