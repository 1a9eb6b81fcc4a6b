/*
 * Lets the user say whose an opportunity is, and shows that customer's address below the field. A
 * choice arrives as the field's select event, is turned into field values by valuesOf and is set
 * on the opportunity: the same customer just fills gaps, another one replaces what was there.
 * Where the opportunity has a customer's number but no name or street, the form searches for the
 * number and selects what it finds, so that the result takes the same path as a choice by hand.
 * Whoever sends the opportunity has to await findAddress() first, because that search may still be
 * running.
 */
import { lines, cityLine } from '../../components/displays/contact';
import { inputsOf } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { type Corporate, type Local, Locals } from '../../data/common/customer-summary';
import { holdMask } from '../../data/request/view-mask';
import { user } from '../../data/session/current';
import { bindings, define, Display, element, html, nothing } from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import { isEmpty } from '../../foundation/values';
import { Opportunity } from '../records/opportunity';

const opportunity = inputsOf(Opportunity);

/**
 * Spread over an opportunity, this wipes each part of the address, so that nothing of the customer
 * before stays behind. It serves both an emptied field and a corporate customer, who brings no
 * address.
 */
const noAddress = {
  CUSTOMER_ADDRESS_TEXT_1: '',
  CUSTOMER_ADDRESS_TEXT_2: '',
  CUSTOMER_ADDRESS_TEXT_3: '',
  CUSTOMER_ADDRESS_CITY: '',
  CUSTOMER_ADDRESS_STATE: '',
  CUSTOMER_ADDRESS_ZIP: '',
  CUSTOMER_ADDRESS_ZIP_PLUS_FOUR: '',
  CUSTOMER_ADDRESS: '',
};

type Whose = Pick<Opportunity, 'CUSTOMER_NUMBER' | 'CORPORATE_ACCOUNT'>;

const isLocal = (found: Local | Corporate): found is Local => found.IS_LOCAL;

/** What an opportunity keeps of a customer. */
export function valuesOf(found: Local | Corporate | null) {
  const CHOSEN_NAME = found?.CUSTOMER_NAME ?? '';
  if (!found) return { CUSTOMER_NUMBER: '', CORPORATE_ACCOUNT: '', CHOSEN_NAME, ...noAddress };
  if (!isLocal(found)) {
    // Location and account are joined, 'TX13' and '000700' to 'TX13000700'. The form cuts them
    // apart again after four characters, so the location has to be exactly that long.
    const CORPORATE_ACCOUNT = (found.PA_TQ_LOC || found.TQ_LOC) + found.NATL_ACCT_NO;
    return { CUSTOMER_NUMBER: '', CORPORATE_ACCOUNT, CHOSEN_NAME, ...noAddress };
  }
  const { ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3, CITY, STATE, ZIP } = found;
  const address = [ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3, cityLine(CITY, STATE, ZIP)];
  // For a local customer the corporate account is the bare number, without a location in front.
  // Readers therefore have to look at the customer number first and take the account apart only
  // where there is none.
  return {
    CHOSEN_NAME,
    CUSTOMER_NUMBER: found.TQ_LOC + found.CUSTOMER_NO,
    CORPORATE_ACCOUNT: found.NATL_ACCT_NO,
    CUSTOMER_ADDRESS_TEXT_1: ADDR_LINE_1,
    CUSTOMER_ADDRESS_TEXT_2: ADDR_LINE_2,
    CUSTOMER_ADDRESS_TEXT_3: ADDR_LINE_3,
    CUSTOMER_ADDRESS_CITY: CITY,
    CUSTOMER_ADDRESS_STATE: STATE,
    CUSTOMER_ADDRESS_ZIP: ZIP,
    CUSTOMER_ADDRESS_ZIP_PLUS_FOUR: (found.get('PLUS_FOUR') as string | undefined) ?? '',
    CUSTOMER_ADDRESS: address.filter(Boolean).join(', '),
  };
}

class Address extends define(Display, {
  type: 'project_tracking_customer_address',
  settings: { opportunity: null as Opportunity | null },
}) {
  override template() {
    const of = this.getOpportunity()!;
    // The hyphen appears only where both parts are there: '75001' and '1234' give '75001-1234',
    // '75001' alone stays as it is.
    const zip = [of.CUSTOMER_ADDRESS_ZIP, of.CUSTOMER_ADDRESS_ZIP_PLUS_FOUR].filter(Boolean).join('-');
    const city = cityLine(of.CUSTOMER_ADDRESS_CITY, of.CUSTOMER_ADDRESS_STATE, zip);
    const street = [of.CUSTOMER_ADDRESS_TEXT_1, of.CUSTOMER_ADDRESS_TEXT_2, of.CUSTOMER_ADDRESS_TEXT_3];
    // A state or a zip code alone doesn't count as an address; then the heading is left out too.
    if (!street.some(Boolean) && !of.CUSTOMER_ADDRESS_CITY) return nothing;
    return html`<span class="soft small">Customer Address</span>${lines(...street, city)}`;
  }
}

/** For whom it is; the address comes with the customer. */
export class CustomerForm extends define(opportunity.Form, {
  type: 'project_tracking_form_customer_information',
  eConfig: {
    selCustomer: element(fastFind.Customer, { label: 'Customer', errorName: 'Customer', required: true }),
    address: element(Address),
  },
}) {
  static bindings = bindings<CustomerForm>({
    selCustomer: {
      tqLoc: (me) => me.getValue().TQ_LOC || null,
      corpSearch: (me) => {
        const of = me.getValue();
        // The opportunity is read outside of peek and its fields inside, so the kind of search is
        // set anew for another opportunity but doesn't flip while the user is choosing.
        return peek(() => !of.CUSTOMER_NUMBER && !!of.CORPORATE_ACCOUNT);
      },
      value: (me) => me.getValue().CUSTOMER_NO || me.getValue().CORPORATE_ACCOUNT.slice(4) || null,
      initCustomer: (me) => {
        const of = me.getValue();
        return peek(() => me.#known(of));
      },
    },
    address: { opportunity: (me) => me.getValue() },
  });

  /**
   * The search begun for the current opportunity, kept so that findAddress() can wait for it
   * before asking again.
   */
  #finding: Promise<void> | null = null;

  /**
   * Builds a customer from what the opportunity says itself, so that the field can show one before
   * any search. A customer number wins over a corporate account. 'TX13000700' becomes account
   * '000700' at 'TX13', and an account with nothing after its first four characters gives null.
   */
  #known(of: Opportunity) {
    const { CUSTOMER_NO, CUSTOMER_TQ_LOC: TQ_LOC, CORPORATE_ACCOUNT, CORPORATE_NAME } = of;
    const CUSTOMER_NAME = of.CHOSEN_NAME || (!CUSTOMER_NO && CORPORATE_NAME) || of.CUSTOMER_NAME;
    if (CUSTOMER_NO) return { CUSTOMER_NO, TQ_LOC, CUSTOMER_NAME };
    const [at, NATL_ACCT_NO] = [CORPORATE_ACCOUNT.slice(0, 4), CORPORATE_ACCOUNT.slice(4)];
    return NATL_ACCT_NO ? { NATL_ACCT_NO, TQ_LOC: at, PA_TQ_LOC: at, CUSTOMER_NAME } : null;
  }

  protected override ready() {
    super.ready();
    this.getSelCustomer()!.on('select', (_field, [found]) =>
      this.#take((found as Local | undefined) ?? null),
    );
    this.follow(
      () => this.getValue(),
      (of) => {
        this.#finding = this.#find(of);
      },
    );
  }

  /** To be called before the customer is sent: waits for their address, or asks for it again where it didn't come. */
  async findAddress() {
    if (!this.#lacksAddress(this.getValue())) return;
    const release = holdMask();
    try {
      // The search that is running goes first. #find then returns at once if that one brought the
      // address, so a second request is sent only where the first was of no use.
      await this.#finding;
      await this.#find(this.getValue());
    } finally {
      release();
    }
  }

  /**
   * Without a customer's location there is nothing to search for, so a corporate account alone
   * never lacks an address. Otherwise both the first street line and some name are needed.
   */
  #lacksAddress({ CUSTOMER_TQ_LOC, CUSTOMER_ADDRESS_TEXT_1, CHOSEN_NAME, CUSTOMER_NAME }: Opportunity) {
    return !!CUSTOMER_TQ_LOC && !(CUSTOMER_ADDRESS_TEXT_1 && (CHOSEN_NAME || CUSTOMER_NAME));
  }

  /** Only another customer takes the place of what is there. Whoever comes back to the saved one finds all as it was. */
  #take(found: Local | Corporate | null) {
    const of = this.getValue();
    const values = valuesOf(found);
    // Corporate accounts are compared only where there is no customer number. An emptied field
    // matches nobody, not even an opportunity without a customer.
    const isFound = ({ CUSTOMER_NUMBER, CORPORATE_ACCOUNT }: Whose) =>
      !!found &&
      values.CUSTOMER_NUMBER === CUSTOMER_NUMBER &&
      (!!CUSTOMER_NUMBER || values.CORPORATE_ACCOUNT === CORPORATE_ACCOUNT);
    // A saved one may lack the corporate account, which says whose it is: nobody has chosen that by looking.
    const isMissing = ([name]: [string, string]) =>
      isEmpty(of.get(name)) && !(of.isSaved && name === 'CORPORATE_ACCOUNT');
    if (isFound(of)) return of.set(Object.fromEntries(Object.entries(values).filter(isMissing)));
    // Takes the earlier values of the changed fields, limited to those a customer brings and the
    // contact, so that coming back to a customer doesn't undo an edit elsewhere, such as in the
    // title.
    const changed = [...of.modified].filter(([name]) => name in values || name === 'CUSTOMER_OWNER');
    const { CUSTOMER_NUMBER, CORPORATE_ACCOUNT } = of;
    const saved = { CUSTOMER_NUMBER, CORPORATE_ACCOUNT, ...Object.fromEntries(changed) };
    // The contact belongs to the customer before.
    const others = { ...values, ...(of.HAS_CUSTOMER && { CUSTOMER_OWNER: '' }) };
    // The order of the spreads matters: the saved values come last, so they win over the record's
    // values and over the emptied contact. Saved with ...0100 and Kim, changed to ...0500 and
    // back, it has Kim again.
    return of.set({ ...others, ...(of.isSaved && isFound(saved) && saved) });
  }

  /** What a link says of a customer is the number: the search knows name and address. */
  async #find(of: Opportunity) {
    const { CUSTOMER_NUMBER: asked, CUSTOMER_NO: number, CUSTOMER_TQ_LOC: at } = of;
    if (!this.#lacksAddress(of)) return;
    const [place, role] = [user.currentRollup?.id ?? at, user.currentRole];
    const here = { CLIENT_LOC: place, CLIENT_ROLE: role, tqLoc: at, EMULATION_LOC: at };
    // The search is made as the branch would make it, whatever role the user has; the user's own
    // place and role go along as CLIENT_LOC and CLIENT_ROLE.
    const params = { ...here, SEARCH_ROLE: ROLE_OF_BRANCH, pcvdRole: ROLE_OF_BRANCH, query: number };
    const found = this.keep(new Locals({ params }));
    await found.load();
    // The query may bring other customers too, so both number and location have to be the same.
    const customer = found.rows.find(({ CUSTOMER_NO, TQ_LOC }) => CUSTOMER_NO === number && TQ_LOC === at);
    // While the search ran, the form may have ended, got another opportunity or been given another
    // customer. In each case the answer is dropped, or it would overwrite the newer choice.
    const isWanted = !this.isEnded && this.getValue() === of && of.CUSTOMER_NUMBER === asked;
    if (customer && isWanted) this.getSelCustomer()!.setSelection(customer);
  }
}

/**
 * Stands below its use, which works because #find first runs after the whole module has been
 * evaluated.
 */
const ROLE_OF_BRANCH = 'BRCH';
