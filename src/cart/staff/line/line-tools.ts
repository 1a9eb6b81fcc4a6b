/*
 * Builds the list of tools that staff find on one line of an order, each with a caption and a
 * function that opens its page. A tool reads the PinnedLine that it is given and hands the stores
 * of that line on, so the count in a mark and the list on the page agree. Sourcing goes through
 * hasDueDate first, which may ask for a day and save it, and gives null instead of a page where
 * that fails.
 */
import { answered } from '../../../components/answered';
import { AttachmentsForm } from '../../../components/attachments/attachments-form';
import { DateSheet } from '../../../components/dates';
import { checked, warning, type Tool } from '../../../components/tools/tools';
import { notice } from '../../../data/request/notice';
import { create, html, nothing } from '../../../foundation/component';
import { order } from '../../current';
import { OrderSavingsList } from '../entry/order-savings';
import { VasList } from '../entry/services/vas-list';
import { CostingPricingPage } from './costing/costing-pricing-page';
import type { PinnedLine } from './pinned-line';
import { SourceLocationList } from './sourcing/source-location-list';
import { DefaultSuppliersPage } from './suppliers/default-suppliers-page';
import { SupportPage } from './suppliers/support-page';

/** A day from today on; null when the person gives up. */
function pickDay(): Promise<Date | null> {
  const sheet = create(DateSheet, { minDate: new Date(), destroyOnHide: true });
  return new Promise((resolve) => {
    // Whichever event comes first decides. A hide that follows a chosen day changes nothing, since
    // a promise resolves once.
    sheet.on('change', (_sheet, date) => resolve(date));
    sheet.on('hide', () => resolve(null));
    sheet.show();
  });
}

async function askForDay() {
  await answered(
    notice.alert({
      title: 'No Due Date Set',
      message: 'You must set a due date for the order before proceeding.',
    }),
  );
  return pickDay();
}

/** Nobody can say where goods come from before the server knows when they are due. */
async function hasDueDate({ orderData }: PinnedLine): Promise<boolean> {
  const { dueDate, modified } = orderData;
  // The saved date counts, not the chosen one, and modified holds the saved one where it was
  // changed. Saved 1 May and chosen 6 May passes at once; saved empty and chosen 6 May goes on to
  // be sent.
  if (modified.has('dueDate') ? modified.get('dueDate') : dueDate) return true;
  // It may have been chosen for the header, which isn't saved yet.
  const date = dueDate ?? (await askForDay());
  const isSet = !!date && (await order.setOrderDueDate(date, { silent: true })).success;
  // There it stays for the next try.
  if (!isSet && dueDate) orderData.dueDate = dueDate;
  return isSet;
}

/** Where the server keeps what belongs to the line. */
const placeOf = ({ lineItem, orderData }: PinnedLine) => ({
  tqLoc: orderData.tqLoc,
  ctlNo: orderData.orderCtlNo,
  lineNo: lineItem.orderLineNo,
});

/** Of a line that a colleague has removed its page tells. One of an order that they have placed takes files, too. */
async function takesFiles({ lineItem, orderData }: PinnedLine) {
  if (!(await order.mayAddPapers()).success) return false;
  const { orderData: open, cartItems } = order.forStaff;
  // The rows can tell of a removed line only while this order is the open one. For another order
  // the first half is true already, and the file is taken.
  return open !== orderData || cartItems.allRows.includes(lineItem);
}

const titled = (name: string, { lineItem, orderData }: PinnedLine) => ({
  title: `${name} - OCN ${orderData.orderCtlNo}`,
  subTitle: lineItem.displayName,
});

/** What staff can do with one line of an order. */
export const lineTools: readonly Tool<PinnedLine>[] = [
  {
    text: 'Attachments',
    mark: ({ attachments }) => attachments.count,
    page: (pinnedLine) =>
      create(AttachmentsForm, {
        ...titled('Attachments', pinnedLine),
        ...placeOf(pinnedLine),
        entity: 'order',
        store: pinnedLine.attachments,
        // A function, so that the form can ask when a file is chosen rather than when the page is
        // opened.
        mayAdd: () => takesFiles(pinnedLine),
      }),
  },
  {
    text: 'Costing/Pricing',
    // Without one of the three flags the mark is a falsy value and no markup. An overridden cost
    // with a low margin gives (CO) and the warning.
    mark: ({ lineItem: { costOverride, priceOverride, lowGP } }) =>
      (costOverride || priceOverride || lowGP) &&
      html`${costOverride ? '(CO)' : nothing}${priceOverride ? '(PO)' : nothing}${
        lowGP ? warning('Low gross profit') : nothing
      }`,
    page: (pinnedLine) => create(CostingPricingPage, { pinnedLine }),
  },
  {
    text: 'Cost Savings',
    mark: ({ costSavingsItems }) => costSavingsItems.count,
    page(pinnedLine) {
      const { orderCtlNo, tqLoc, shipToCustNo: customerNo } = pinnedLine.orderData;
      return create(OrderSavingsList, {
        ...titled('Cost Savings', pinnedLine),
        subject: { tqLoc, customerNo, orderCtlNo, orderLineNo: pinnedLine.lineItem.orderLineNo },
        line: pinnedLine.lineItem,
        store: pinnedLine.costSavingsItems,
      });
    },
  },
  { text: 'Default Suppliers', page: (pinnedLine) => create(DefaultSuppliersPage, { pinnedLine }) },
  {
    text: 'Sourcing',
    mark: ({ orderData }) => orderData.isSourced && checked('Sourced'),
    page: async (pinnedLine) =>
      (await hasDueDate(pinnedLine)) ? create(SourceLocationList, { pinnedLine }) : null,
  },
  {
    text: 'Supplier Sales Support',
    when: ({ lineItem }) => lineItem.supportsSSS,
    page: (pinnedLine) =>
      create(SupportPage, { ...titled('Supplier Sales Support', pinnedLine), pinnedLine }),
  },
  {
    text: 'VAS',
    mark: ({ vasItems }) => vasItems.count,
    page: (pinnedLine) =>
      create(VasList, {
        ...titled('VAS Items', pinnedLine),
        ...placeOf(pinnedLine),
        vasType: 'O',
        line: pinnedLine.lineItem,
        store: pinnedLine.vasItems,
      }),
  },
];
