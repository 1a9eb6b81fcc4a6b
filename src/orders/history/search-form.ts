/*
 * Lets customers choose how to look for their orders. All inputs write into one OrderSearch;
 * bindings hide those that the chosen kind doesn't use, and a change of kind empties what was
 * entered for the former one. The form itself sends nothing: its button and its fields call the
 * search function from the settings, and whoever provides it reads and validates the fields.
 */
import { bindings, Container, define, element } from '../../foundation/component';
import { DateRange } from '../../components/dates';
import { Checkbox, FormFooter, inputsOf, Select, Text } from '../../components/fields';
import { goToHome } from '../../components/links';
import { user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';
import { Assistance } from './assistance';
import { approvalStatuses, OrderSearch, searchTypes, type SearchType } from './order-search';

/** Whose orders can be looked for: the customer's own, and those of all accounts for which they act. */
function userNames() {
  const { userData } = user;
  if (!(userData instanceof TqCom)) return [];
  // An account ['TX13', '200', 'The Mill'] is offered as 'The Mill'. The customer's own name has
  // to stay first, because the select falls back to the first option when searchUser is emptied.
  const accounts = (userData.customerList ?? []) as readonly (readonly string[])[];
  return [userData.name, ...accounts.map(([, , name]) => name!)].map((name) => ({ text: name, value: name }));
}

const search = inputsOf(OrderSearch);
/** An input that only one kind of search has. */
const onlyFor = (type: SearchType) => ({ hidden: (me: SearchFields) => me.getValue().searchType !== type });

class SearchFields extends define(search.Form, {
  type: 'order_search_fields',
  eConfig: {
    selType: search(Select, 'searchType', { options: searchTypes, label: 'Search' }),
    txtOcn: search(Text, 'ORDER_SEARCH_OCN', { placeholder: 'Order Number' }),
    txtPo: search(Text, 'ORDER_SEARCH_PO', { placeholder: 'Purchase Order Number' }),
    txtPart: search(Text, 'ORDER_SEARCH_PART', { placeholder: 'Manufacturer / Part #' }),
    selUser: search(Select, 'searchUser', { label: 'User', autoSelect: true }),
    selApproval: search(Select, 'approvalStatus', { label: 'Approval Status', options: approvalStatuses }),
    chkByDate: search(Checkbox, 'isByDate', { label: 'By Date Range' }),
    days: search(DateRange, 'days', { showToggle: false }),
  },
}) {
  static bindings = bindings<SearchFields>({
    txtOcn: onlyFor('order-number'),
    txtPo: onlyFor('purchase-order'),
    txtPart: onlyFor('manufacturer-number'),
    selUser: { ...onlyFor('user-number'), options: userNames },
    selApproval: onlyFor('approval-status'),
    chkByDate: {
      // The same two kinds for which hasDays regards the checkbox; the two places have to agree,
      // or a hidden tick would count.
      hidden: (me) => !['manufacturer-number', 'user-number'].includes(me.getValue().searchType),
    },
    days: { hidden: (me) => !me.getValue().hasDays },
  });

  protected override ready() {
    super.ready();
    this.followChange(
      () => this.getValue().searchType,
      (type) => {
        // What was typed for the search before would still count.
        const cleared = { ORDER_SEARCH_OCN: '', ORDER_SEARCH_PO: '', ORDER_SEARCH_PART: '', days: null };
        // isByDate isn't among these: going from a part to a user keeps the tick but drops the
        // days. An approval status is kept only on the way to its own kind.
        this.getValue().set({
          ...cleared,
          // The select then takes the first, who is the customer.
          searchUser: '',
          ...(type !== 'approval-status' && { approvalStatus: '' }),
        });
      },
    );
  }
}

/** Where customers say which of their orders they want to see. */
export class SearchForm extends define(Container, {
  type: 'authenticated_order_search_form_panel',
  settings: { scrollable: true, search: null as (() => unknown) | null },
  eConfig: {
    fields: element(SearchFields),
    assistance: element(Assistance, { docked: 'bottom' }),
    footer: element(FormFooter),
  },
}) {
  static bindings = bindings<SearchForm>({
    footer: {
      btnCancel: () => ({ handler: () => goToHome({}, { force: true }) }),
      btnSave: (me) => ({ text: 'Search', kind: 'steel', handler: () => me.getSearch()?.() }),
    },
  });
  /** Nobody saves what they look for. */
  get isChanged() {
    return false;
  }

  protected override ready() {
    super.ready();
    // Takes the same way as the button. The function is looked up at that moment, and nothing
    // happens while none is set.
    this.getFields()!.on('action', () => void this.getSearch()?.());
  }
}
