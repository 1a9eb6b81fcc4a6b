/*
 * Lets staff look up what the item of an order line costs at a branch of their choice, and who
 * supplies it. Choosing a branch sets `branch` and clears `priceInfo`; that state shows the
 * waiting display, whose `load` asks the server, and the reply fills `priceInfo` for the display
 * of the result. The page only reads: neither the line nor the order is changed.
 */
import { cityLine, mailLink, phoneLink } from '../../../../components/displays/contact';
import { facts, section } from '../../../../components/displays/labelled';
import { Waiting } from '../../../../components/displays/waiting';
import { fastFind } from '../../../../components/lookups';
import {
  bindings,
  Container,
  define,
  Display,
  element,
  html,
  nothing,
} from '../../../../foundation/component';
import { formatMoney } from '../../../../foundation/number';
import { dashed, toProperCase } from '../../../../foundation/text';
import { torvekMobileShoppingCart as shoppingCart } from '../../../operations';
import { ItemDisplay } from '../../../common/item-display';
import type { PinnedLine } from '../pinned-line';
import { Branches } from '../records/branch';
import '../line.css';

/**
 * The list is searched locally, by any part of the displayed text, while the value of the field is
 * the branch code alone.
 */
class BranchField extends define(fastFind.FastFind, {
  type: 'om_fast_find_branch',
  settings: {
    queryMode: 'local' as const,
    queryParam: 'DISPLAY',
    displayField: 'DISPLAY',
    valueField: 'TQ_LOC',
    anyMatch: true,
    placeholder: 'Select Branch',
    errorName: 'Branch',
  },
}) {
  static source = Branches;
}

/**
 * The server may leave out any of these entries, so the templates below check an entry or give it
 * a default before they change its case.
 */
type Party = Readonly<Record<string, string>>;

/** What an item costs at a branch, and who sells it to the branch and to the company. */
interface PriceInfo {
  readonly itemCost: number;
  readonly costSource?: string;
  readonly locationInfo?: Party;
  /**
   * Without a supplier the section still gets its heading, with null as its content.
   */
  readonly locationSupplier?: Party | null;
  readonly corpSupplier?: Party | null;
}

/** Where a branch or a supplier is, and how to reach it. */
const reach = ({ address1, address2, address3, city, state, zip, phone, email }: Party) =>
  html`${[address1, address2, address3].map((line) => html`<div>${line}</div>`)}
  ${city ? html`<div>${cityLine(toProperCase(city), state, zip)}</div>` : nothing}
  ${phone ? html`<div>Phone: ${phoneLink(phone)}</div>` : nothing}
  ${email ? html`<div>Email: ${mailLink(email.toLowerCase())}</div>` : nothing}`;

/**
 * The code is put in capitals and the name in proper case, however the server spells them.
 */
const place = (location: Party) =>
  html`<div class="soft">Selected Location:</div>
    ${
      location.tqLoc
        ? html`<div class="name">
            ${dashed(location.tqLoc.toUpperCase(), toProperCase(location.name ?? ''))}
          </div>`
        : nothing
    }
    ${reach(location)}`;

const supplier = (heading: string, party: Party | null | undefined) =>
  section(
    heading,
    party
      ? html`<div class="name">${toProperCase(party.name ?? '')}</div>
          ${reach(party)}`
      : null,
  );

class Found extends define(Display, {
  type: 'om_display_cost_lookup',
  settings: {
    pinnedLine: null as PinnedLine | null,
    branch: '',
    data: null as PriceInfo | null,
  },
}) {
  /**
   * Without a reply the heading still names the chosen branch, but its cost stays blank.
   */
  override template(info: PriceInfo | null) {
    const { lineItem, orderData } = this.getPinnedLine()!;
    // The empty object stands in for a missing reply, so each part is undefined and its section is
    // given null.
    const { itemCost, costSource, locationInfo, locationSupplier, corpSupplier } = info ?? {};
    // An empty branch also leaves the second row without a value, as there is nothing to look up
    // yet.
    const branch = this.getBranch();
    return html`<section class="section">
        ${facts([
          ['Current Unit Cost:', `${formatMoney(lineItem.unitCost)} ${lineItem.functionalCurrencyCd}`],
          [
            `${branch.toUpperCase()} Unit Cost:`,
            branch && (info ? `${formatMoney(itemCost)} | ${costSource ?? ''}` : ''),
          ],
        ])}
      </section>
      ${section('Purchasing Information', locationInfo ? place(locationInfo) : null)}
      ${supplier(`${orderData.tqLoc} Default Supplier`, locationSupplier)}
      ${supplier('Corporate Default Supplier', corpSupplier)}`;
  }
}

/** What the item of a line costs at another branch. */
export class CostLookupPage extends define(Container, {
  type: 'om_page_int_cost_lookup',
  settings: {
    title: 'Search Cost',
    pinnedLine: null as PinnedLine | null,
    /** Whose figures are shown, or on their way. */
    branch: '',
    priceInfo: null as PriceInfo | null,
    scrollable: true,
  },
  eConfig: {
    disItem: element(ItemDisplay, { cls: 'section', isShort: true }),
    choice: element(Container, { cls: 'form' }),
    selBranch: element(BranchField),
    disFound: element(Found),
    waiting: element(Waiting, { what: 'The cost' }),
  },
  eLayout: ['disItem', { name: 'choice', children: ['selBranch'] }, 'disFound', 'waiting'],
}) {
  static css = 'paper';
  static bindings = bindings<CostLookupPage>({
    subTitle: (me) => me.getPinnedLine()?.lineItem.displayName,
    disItem: { data: (me) => me.getPinnedLine()?.lineItem },
    disFound: {
      pinnedLine: (me) => me.getPinnedLine(),
      branch: (me) => me.getBranch(),
      data: (me) => me.getPriceInfo(),
    },
    waiting: {
      // A lookup that fails leaves `priceInfo` null, so the waiting display stays in place of
      // figures.
      when: (me) => !!me.getBranch() && !me.getPriceInfo(),
      load: (me) => {
        // The branch is read before the function is made and not when it runs, so a lookup keeps
        // to the branch that it was made for.
        const branch = me.getBranch();
        return () => me.#lookUp(branch);
      },
    },
  });

  protected override ready() {
    super.ready();
    // The search starts with the order's own branch, set before the field is followed.
    this.getSelBranch()!.setValue(this.getPinnedLine()!.orderData.tqLoc);
    this.follow(
      () => this.getSelBranch()?.getValue() as string | null,
      (branch) => {
        // An emptied field keeps the last branch and its figures on the page.
        if (!branch) return;
        // Nobody may take the figures of one branch for those of another.
        this.setBranch(branch);
        // Clearing also sets off the next lookup, because the waiting display appears only while a
        // branch has no figures.
        this.setPriceInfo(null);
      },
    );
  }

  /**
   * Asks for the cost at `sourceLoc`, while `tqLoc` remains the branch of the order, whose default
   * supplier is shown too.
   */
  async #lookUp(sourceLoc: string) {
    const { lineItem, orderData } = this.getPinnedLine()!;
    const { itemNo, mfrCtlNo, groupSerial } = lineItem;
    const asked = { sourceLoc, tqLoc: orderData.tqLoc, itemNo, mfrCtlNo, groupSerial };
    const { success, data } = await shoppingCart.getPriceLocationInfo(asked, { mask: false });
    // Replies may arrive out of order. If somebody picks TX13 and then TX20, a late reply for TX13
    // no longer matches `branch` and is dropped; otherwise its cost would stand under the heading
    // of TX20.
    if (success && sourceLoc === this.getBranch()) this.setPriceInfo(data as unknown as PriceInfo);
    // A dropped reply still counts as a success, since the request itself did not fail.
    return success;
  }
}
