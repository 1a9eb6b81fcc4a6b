/*
 * Lists the letters in which a manufacturer announces higher prices, with the latest effective
 * date first, and opens the PDF of the one tapped. The supplier's manufacturer number goes to the
 * store as a parameter of its request. The last column shows the server's wording but sorts by
 * `INCREASE_PCT`, a number that the record reads out of that wording.
 */
import { attachments } from '../../data/attachments';
import { serverRoots } from '../../data/request/server-roots';
import { List } from '../../components/list/list';
import { bindings, define, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { toQueryString } from '../../foundation/query-string';
import { dateFormats } from '../../foundation/settings';
import { increaseLetter } from '../operations';
import { type VendorIncreaseLetter, VendorIncreaseLetters } from '../records/manufacturer';
import type { Supplier } from '../records/supplier';
import { dashed } from '../../foundation/text';

/**
 * The headers and the cells both take their widths from here, so a change reaches the two
 * together.
 */
const columns = ['0 0 100px', '1', '0 0 88px'] as const;

/** The letters by which a manufacturer has announced higher prices; a tap opens one. */
export class VendorIncreaseLetterList extends define(List<VendorIncreaseLetter>, {
  type: 'vendors_list_vendor_increase_letters',
  settings: {
    title: 'Vendor Increase Letters',
    store: VendorIncreaseLetters,
    supplier: null as Supplier | null,
  },
  eConfig: {
    pullRefresh: true,
    columnHeader: {
      headers: [
        { text: 'Effective Date', sort: 'EFFECTIVE_DATE', direction: 'DESC', flex: columns[0] },
        { text: 'Description', sort: 'SHORT_DESCRIPTION', flex: columns[1] },
        { text: 'Increase %', sort: 'INCREASE_PCT', flex: columns[2], isEnd: true },
      ],
      sorter: { property: 'EFFECTIVE_DATE', direction: 'DESC' },
    },
  },
}) {
  static bindings = bindings<VendorIncreaseLetterList>({
    subTitle: (me) => dashed(me.getSupplier()?.MFR_CTL_NO, me.getSupplier()?.SUP_LOC_NAME),
    // The name must stay `mfrCtlNo`, as the operation behind the store requires it. It is
    // undefined while there is no supplier or no manufacturer.
    params: (me) => ({ mfrCtlNo: me.getSupplier()?.MFR_CTL_NO }),
  });

  protected override row({ EFFECTIVE_DATE, SHORT_DESCRIPTION, INCREASE_PCT_DESC }: VendorIncreaseLetter) {
    // A missing date is passed on as it is, so `writeDate` isn't called without one.
    const day = EFFECTIVE_DATE && writeDate(EFFECTIVE_DATE, dateFormats.date);
    return html`<span style="flex: ${columns[0]}">${day}</span
      ><span class="name" style="flex: ${columns[1]}">${SHORT_DESCRIPTION}</span
      ><span class="end" style="flex: ${columns[2]}">${INCREASE_PCT_DESC}</span>`;
  }

  /**
   * The stamp of its creation is what identifies a letter, so it is sent back under the name
   * `ctmstmp`.
   */
  protected override onListItemTap({ CREATION_TMSTMP: ctmstmp }: VendorIncreaseLetter) {
    const query = toQueryString({ ctmstmp, VIEW_PDF: true });
    // The operation lends its name alone; the PDF is opened by address and doesn't pass through
    // the store or a call of the operation.
    return attachments.openFromUrl(`${serverRoots.samRoot}${increaseLetter.name}?${query}`);
  }
}
