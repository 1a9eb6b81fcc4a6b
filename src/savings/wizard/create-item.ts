import { Account } from '../../data/common/account';
import { holdMask } from '../../data/request/view-mask';
import { user } from '../../data/session/current';
import { checkValidation } from '../../components/validation';
import { Select } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { peek, settle } from '../../foundation/reactive';
import { safeHtml } from '../../foundation/safe-html';
import { pruneEmpty } from '../../foundation/values';
import { costSavings } from '../operations';
import type { Item } from '../records/item';
import { Codes, type Code } from '../records/items';
import { type TemplateField, TemplateFields } from '../records/template-field';

/** What a search tells of a customer, as far as a saving needs it. */
interface Found {
  readonly CUSTOMER_NO?: string;
  readonly CUSTOMER_NAME?: string;
  readonly TQ_LOC?: string;
  readonly NATL_ACCT_NO?: string;
  readonly PA_TQ_LOC?: string;
}

/** As the field finds it: a corporate account's number without its location. */
function asFound({ CUSTOMER_NO, CUSTOMER_NAME, TQ_LOC, CURR_NATL_ACCT_NO, isCorporate }: Item): Found {
  if (!isCorporate) return { CUSTOMER_NO, CUSTOMER_NAME, TQ_LOC, NATL_ACCT_NO: CURR_NATL_ACCT_NO };
  const { number, location } = Account.keyed(CURR_NATL_ACCT_NO, true);
  return { CUSTOMER_NAME, TQ_LOC, NATL_ACCT_NO: number, PA_TQ_LOC: location };
}

const accounts = ({ CUSTOMER_NAME, CUSTOMER_NO, TQ_LOC, NATL_ACCT_NO, PA_TQ_LOC = '' }: Found) =>
  html`<span class="main"
    ><span class="name">${CUSTOMER_NAME}</span
    >${CUSTOMER_NO ? html`<span class="small">Cust. Acct: ${TQ_LOC}${CUSTOMER_NO}</span>` : nothing}${
      NATL_ACCT_NO ? html`<span class="small">Corp. Acct: ${PA_TQ_LOC}${NATL_ACCT_NO}</span>` : nothing
    }</span
  >`;

class Instructions extends define(Display, { type: 'cost_savings_instructions' }) {
  override template(markup: string) {
    return html`${safeHtml(markup)}`;
  }
}

/** For whom something was saved, and what kind of saving it is. */
export class CreateItem extends define(Container, {
  type: 'cost_savings_panel_create_item',
  settings: {
    title: 'Create Cost Savings',
    scrollable: true,
    item: null as Item | null,
    /** The person came from this customer's page. */
    isFixed: false,
    instructions: '',
  },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    selCustomer: element(fastFind.Customer, {
      label: 'Customer Information',
      errorName: 'Customer',
      required: true,
      pickerTpl: accounts,
    }),
    selCode: element(Select, {
      label: 'Cost Savings Code',
      placeholder: 'Select Cost Savings Code',
      errorName: 'Cost Savings Code',
      required: true,
      clearable: true,
      displayField: 'DISPLAY',
      valueField: 'VAS_CODE',
      store: Codes,
    }),
    costSavingsInstructions: element(Instructions),
    footer: element(Footer),
    btnContinue: element(Button, { text: 'Continue', kind: 'go' }),
  },
  eLayout: [
    { name: 'fields', children: ['selCustomer', 'selCode', 'costSavingsInstructions'] },
    { name: 'footer', children: ['btnContinue'] },
  ],
}) {
  static bindings = bindings<CreateItem>({
    selCustomer: {
      readOnly: (me) => me.getIsFixed() || !user.isUldaUser,
      selType: () => user.hasAccess('CM_COST_SAVINGS_ADD'),
    },
    costSavingsInstructions: {
      when: (me) => !!me.getInstructions(),
      data: (me) => me.getInstructions(),
    },
    btnContinue: { handler: (me) => () => me.#continue() },
  });

  #isNaming = false;
  /** Who came with the code, until somebody chooses another one. */
  #contact = '';
  /** The chosen customer, where neither name nor agreement came. */
  #unknown: Found | null = null;
  readonly #template = new TemplateFields({ autoLoad: true });
  /** What was answered to the codes that were chosen before. */
  readonly #answers = new Map<string, object>();

  protected override ready() {
    super.ready();
    this.keep(this.#template);
    this.#showCustomer();
    const [customer, code] = [this.getSelCustomer()!, this.getSelCode()!];
    this.follow(
      () => customer.getSelection() as Found | null,
      (found) => found && void this.#take(found),
    );
    // At another location they may lack the right to choose between both: nothing would lead back to customers.
    this.follow(
      () => !!customer.getSelType() || customer.getReadOnly() || !!customer.getSelection(),
      (mayStay) => !mayStay && customer.setCorpSearch(false),
    );
    this.follow(
      () => code.selected as Code | null,
      (chosen) => chosen && this.#choose(chosen),
    );
    this.#template.on('load', (store, _records, isLoaded) => {
      if (isLoaded) this.#takeTemplate(store.rows, store.reply?.singles);
    });
  }

  #showCustomer() {
    const item = this.getItem()!;
    if (!item.CUSTOMER_NO && !item.isCorporate) return;
    const field = this.getSelCustomer()!;
    field.setCorpSearch(item.isCorporate);
    field.setInitCustomer(asFound(item));
    field.setValue(item.CUSTOMER_NO || Account.keyed(item.CURR_NATL_ACCT_NO, true).number);
  }

  /** An address tells only the customer's number: their name comes with their agreement. */
  #showName(item: Item) {
    const store = this.getSelCustomer()!.getStore()!;
    this.#isNaming = true;
    store.loadData([new store.model(asFound(item))]);
    settle();
    this.#isNaming = false;
  }

  async #take(found: Found) {
    if (this.#isNaming) return;
    const item = this.getItem()!;
    const { CUSTOMER_NO = '', TQ_LOC = '', CUSTOMER_NAME, NATL_ACCT_NO = '', PA_TQ_LOC = '' } = found;
    const corporate = PA_TQ_LOC + NATL_ACCT_NO;
    const taken = { CUSTOMER_NO, TQ_LOC, CURR_NATL_ACCT_NO: corporate };
    const isSame = CUSTOMER_NO
      ? item.CUSTOMER_NO === CUSTOMER_NO && item.TQ_LOC === TQ_LOC
      : item.isCorporate && item.CURR_NATL_ACCT_NO === corporate;
    item.set({
      ...taken,
      CUSTOMER_NAME,
      COMMIT_START_DATE: null,
      COMMIT_END_DATE: null,
      ...(!isSame && { CUST_NAME: '', CUST_EMAIL_ADDRESS: '', CUST_TITLE: '' }),
    });
    this.#template.setParams({ CUSTOMER_NO: CUSTOMER_NO || null, NATL_ACCT_NO: corporate || null });
    const { success, data } = await costSavings.customerDetail(
      pruneEmpty({ EMULATION_LOC: TQ_LOC, TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO: corporate }) as {
        NATL_ACCT_NO: string;
      },
    );
    // Somebody may have chosen another one meanwhile.
    if (item.CUSTOMER_NO !== CUSTOMER_NO || item.CURR_NATL_ACCT_NO !== corporate) return;
    this.#unknown = success ? null : found;
    if (!success) return;
    item.set({
      CUSTOMER_NAME: CUSTOMER_NAME || data.CUSTOMER_NAME || data.CORP_ACCT_NAME,
      // A search tells only its number, and a customer's own page nothing of it.
      CURR_NATL_ACCT_NO: data.CORP_ACCT_NO || corporate,
      COMMIT_START_DATE: data.AGREEMENT_INFO?.commitStartDate ?? null,
      COMMIT_END_DATE: data.AGREEMENT_INFO?.commitEndDate ?? null,
    });
    if (!item.isServedInTime) item.set({ DATE_OF_SERVICE: null });
    if (!CUSTOMER_NAME) this.#showName(item);
  }

  #choose({ VAS_CODE, DESCRIPTION, EXT_DESCRIPTION }: Code) {
    const item = this.getItem()!;
    if (VAS_CODE !== item.VAS_CODE) {
      if (item.TEMPLATE.length) this.#answers.set(item.VAS_CODE, item.answers());
      item.takeTemplate([]);
    }
    item.set({ VAS_CODE, DESCRIPTION, EXT_DESCRIPTION });
    this.#template.setParams({ VAS_CTL_NO: VAS_CODE });
  }

  #takeTemplate(rows: readonly TemplateField[], singles?: Record<string, string>) {
    const item = this.getItem()!;
    item.takeTemplate(rows);
    item.setAny({ ...this.#answers.get(item.VAS_CODE) });
    this.#answers.delete(item.VAS_CODE);
    if (!singles) return;
    if ([this.#contact, ''].includes(item.TORVEK_CONTACT)) {
      item.set({ TORVEK_CONTACT: singles.EMP_DISPLAY_NAME ?? '' });
      this.#contact = item.TORVEK_CONTACT;
    }
    this.setInstructions(singles.INSTRUCTIONS ?? '');
  }

  /** Asks once more for what didn't come with the customer. */
  async fetchCustomer() {
    if (this.#unknown) await this.#take(this.#unknown);
  }

  /** What the code asks for is still on its way. */
  get awaitsTemplate() {
    return this.#template.isAwaited;
  }

  /** It isn't there, and the saving would be recorded without its figures. */
  get lacksTemplate() {
    return this.awaitsTemplate || this.#template.hasFailed;
  }

  /** False, after a word about it, where it doesn't come this time either. */
  async fetchTemplate(): Promise<boolean> {
    await this.#template.reload().finally(holdMask());
    return !this.lacksTemplate;
  }

  /** One after the other: the customer first. */
  #continue() {
    const isComplete = [this.getSelCustomer()!, this.getSelCode()!].every((field) =>
      checkValidation(peek(() => field.validate())),
    );
    if (isComplete) this.fire('wizard_step_complete');
  }
}
