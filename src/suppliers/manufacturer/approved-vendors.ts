/*
 * Lists the buyers of a manufacturer's goods and lets the person write to one by swiping a row.
 * The supplier given to the list yields the manufacturer's number, which becomes a filter on the
 * store; the swipe action turns a row into a `mailto:` address and gives it to the device.
 */
import { device } from '../../device/device';
import type { Action } from '../../components/actions';
import { List } from '../../components/list/list';
import { bindings, define, html } from '../../foundation/component';
import { dashed, toProperCase } from '../../foundation/text';
import { type ApprovedVendor, ApprovedVendors } from '../records/manufacturer';
import type { Supplier } from '../records/supplier';

/**
 * Shared by the headers and the cells of a row, which line up only while both use the same values.
 */
const columns = ['0 0 80px', '1', '1'] as const;

/** A message to the buyer, which the person goes on writing. */
export function mailTo({ EMP_EMAIL, MFR_CTL_NO, MFR_NAME }: ApprovedVendor): string {
  // Four lines, of which the third holds nothing but spaces and parts the facts from the request.
  const body = [
    `Manufacturer: ${MFR_CTL_NO}`,
    `Manufacturer Name: ${MFR_NAME}`,
    ' '.repeat(22),
    'PLEASE STATE THE NATURE OF YOUR INQUIRY BELOW AND PLEASE INCLUDE THE DC NUMBER, OCN OR PURCHASE REQUEST.',
  ].join('\n');
  const subject = encodeURIComponent('DC Approved Vendor Inquiry');
  // Each part is encoded by itself, so that its characters can't be taken for separators: `NUT &
  // BOLT?` becomes `NUT%20%26%20BOLT%3F`, and a line break becomes `%0A`.
  return `mailto:${encodeURIComponent(EMP_EMAIL)}?subject=${subject}&body=${encodeURIComponent(body)}`;
}

const actions: readonly Action<ApprovedVendor>[] = [
  {
    text: 'Email\nBuyer',
    icon: 'envelope',
    kind: 'steel',
    // Without an address there would be nobody to write to, so the action is left out.
    when: ({ EMP_EMAIL }) => !!EMP_EMAIL,
    handler: (row) => void device.browser.open(mailTo(row), { isSystem: true }),
  },
];

/** Who buys a manufacturer's goods for the distribution centers. */
export class ApprovedVendorList extends define(List<ApprovedVendor>, {
  type: 'vendors_list_approved_vendors',
  settings: {
    title: 'DC Approved Vendors',
    store: ApprovedVendors,
    supplier: null as Supplier | null,
    swipeActions: actions,
    disableTap: true,
  },
  eConfig: {
    pullRefresh: true,
    columnHeader: {
      headers: [
        { text: 'TQ Loc', sort: 'TQ_LOC', flex: columns[0] },
        { text: 'Purchase Group', sort: 'DESC_LONG', flex: columns[1] },
        { text: 'Buyer Name', sort: 'NAME', flex: columns[2] },
      ],
      sorter: { property: 'TQ_LOC', direction: 'ASC' },
    },
  },
}) {
  static bindings = bindings<ApprovedVendorList>({
    subTitle: (me) => dashed(me.getSupplier()?.MFR_CTL_NO, toProperCase(me.getSupplier()?.MFR_NAME ?? '')),
  });

  protected override ready() {
    super.ready();
    // Follows the number and not the record, since the number is all that the filter depends on.
    this.follow(
      () => this.getSupplier()?.MFR_CTL_NO,
      (value) => {
        const store = this.getStore()!;
        // The match is exact, so that `1001` doesn't also bring the rows of `10013`. Without a
        // number the filter is removed instead of being set to an empty value.
        if (value) store.filter({ property: 'MFR_CTL_NO', value, exactMatch: true });
        else store.removeFilter('MFR_CTL_NO');
      },
    );
  }

  /**
   * A buyer without a name is shown by the user ID.
   */
  protected override row({ TQ_LOC, DESC_LONG, NAME, BUYER_USERID }: ApprovedVendor) {
    return html`<span class="code" style="flex: ${columns[0]}">${TQ_LOC}</span
      ><span style="flex: ${columns[1]}">${DESC_LONG}</span
      ><span class="name" style="flex: ${columns[2]}">${NAME || BUYER_USERID}</span>`;
  }
}
