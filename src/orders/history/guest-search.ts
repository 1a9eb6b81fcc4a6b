/*
 * Lets a guest look up one order by number and mail address and opens it on a page of its own. The
 * button and the form's `action` event both lead to `search`, which validates, asks the server
 * through `find` and either opens the page or says that nothing was found. The page also gets a
 * function that repeats the same request, because it can't find a guest's order by number alone.
 */
import { bindings, Container, create, define, element } from '../../foundation/component';
import { alert, Button } from '../../foundation/controls';
import { trackEvent } from '../../foundation/analytics';
import { Email, inputsOf, Text } from '../../components/fields';
import { pages } from '../../components/pages';
import type { RequestOptions } from '../../data/request/request';
import { unnoticed } from '../../data/session/silent';
import { checkValidation } from '../../components/validation';
import { torvekMobileOrder } from '../operations';
import { orderNumberIn } from '../records/order-number';
import { Assistance } from './assistance';
import { FoundOrderPage } from './found-order-page';
import { FoundOrder } from './found-orders';
import { GuestOrderSearch } from './order-search';

const search = inputsOf(GuestOrderSearch);

/**
 * The button is bare here; `GuestSearch` binds its text, look and handler.
 */
class GuestFields extends define(search.Form, {
  type: 'anonymous_order_search_form_panel',
  eConfig: {
    txtEmail: search(Email, 'ORDER_SEARCH_EMAIL', { placeholder: 'Email Address' }),
    txtOcn: search(Text, 'ORDER_SEARCH_OCN', { placeholder: 'Order Number' }),
    btnSearch: element(Button),
  },
  eLayout: ['txtOcn', 'txtEmail', 'btnSearch'],
}) {}

/** Null where there is none, undefined without an answer. */
async function find(
  asked: Pick<GuestOrderSearch['$values'], 'ORDER_SEARCH_OCN' | 'ORDER_SEARCH_EMAIL'>,
  options?: RequestOptions,
) {
  // Also runs for each renewal of the opened page, then with options that the first search doesn't
  // pass.
  const { success, data } = await torvekMobileOrder.searchPrevious(asked, options);
  if (!success) return undefined;
  // Only the first order counts. A reply without a list is treated like an empty one and gives
  // null.
  const [order] = (data?.orders ?? []) as object[];
  return order ? FoundOrder.read(order) : null;
}

/** A guest finds one order by its number and the mail address given with it. */
export class GuestSearch extends define(Container, {
  type: 'anonymous_order_search_container',
  settings: { scrollable: true },
  eConfig: { fields: element(GuestFields), assistance: element(Assistance, { docked: 'bottom' }) },
}) {
  static bindings = bindings<GuestSearch>({
    fields: { btnSearch: (me) => ({ text: 'Search', kind: 'steel', handler: () => me.search() }) },
  });

  /** Nobody saves what they look for. */
  get isChanged() {
    return false;
  }

  protected override ready() {
    super.ready();
    this.getFields()!.on('action', () => void this.search());
  }

  async search() {
    const fields = this.getFields()!;
    // Stops before anything is tracked or sent when a field isn't valid.
    if (!checkValidation(fields.validate())) return;
    const { ORDER_SEARCH_OCN, ORDER_SEARCH_EMAIL } = fields.getValue();
    trackEvent('Order Status Search Unregistered');
    // Kept by `findAgain` below, so later typing in the fields doesn't change what the opened page
    // asks for. "OCN 7" is sent as "7".
    const asked = { ORDER_SEARCH_OCN: orderNumberIn(ORDER_SEARCH_OCN), ORDER_SEARCH_EMAIL };
    const order = await find(asked);
    // Without an answer, "no orders found" would be a false statement, so that message is kept for
    // null.
    if (order === undefined) return;
    if (!order) return void alert({ title: 'Order Search', message: 'There were no orders found.' });
    const findAgain = () => find(asked, unnoticed);
    await pages.addItemToTab(create(FoundOrderPage, { data: order, findAgain }));
  }
}
