/*
 * Collects mail addresses for one saving and asks the server to send them a receipt. An address
 * goes from the text field through `#add` into `#recipients`, the store behind the list, and
 * `send` reads them from there. `isAsSeen` has to agree for the given `item` and `seen`; otherwise
 * no receipt is requested.
 */
import { record, text } from '../../data/record';
import { notice } from '../../data/request/notice';
import { Store } from '../../data/store';
import { AddButton } from '../../components/entries';
import { Email } from '../../components/fields';
import { leaveWithAccount } from '../../components/navigation';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { List } from '../../components/list/list';
import { bindings, Container, define, element, html } from '../../foundation/component';
import { Button, Footer, icon } from '../../foundation/controls';
import { isMailAddress } from '../../foundation/text';
import { costSavings } from '../operations';
import type { Item } from '../records/item';
import { isAsSeen, type Seen } from '../workflow';

const Recipient = record('receipt recipient', { EMAIL: text() });
type Recipient = InstanceType<typeof Recipient>;

class Recipients extends define(List<Recipient>, {
  type: 'receipt_recipients',
  settings: { scrollable: false, disableTap: true, emptyText: '' },
}) {
  /**
   * One constant answer puts all the rows in a single group.
   */
  protected override groupOf() {
    return 'Recipients';
  }

  /**
   * The button removes this very record rather than a position, so it stays right when other rows
   * have gone.
   */
  protected override row(recipient: Recipient) {
    return html`<span>${recipient.EMAIL}</span>
      <button type="button" class="button bare end" @click=${() => this.getStore()!.remove(recipient)}>
        ${icon('trash-alt')}REMOVE
      </button>`;
  }
}

/** Sends a receipt of one saving to whoever should have it. */
export class EmailReceipt extends define(Container, {
  type: 'cost_savings_panel_email_receipt',
  settings: {
    title: 'Receipt',
    scrollable: true,
    item: null as Item | null,
    seen: null as Seen | null,
  },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    txtEmail: element(Email, { label: 'Email Receipt', placeholder: 'Enter Email Address' }),
    btnAdd: element(AddButton),
    recipients: element(Recipients),
    footer: element(Footer),
    btnSend: element(Button, { text: 'Send', kind: 'go' }),
  },
  eLayout: [
    { name: 'fields', children: ['txtEmail', 'btnAdd'] },
    'recipients',
    { name: 'footer', children: ['btnSend'] },
  ],
}) {
  static bindings = bindings<EmailReceipt>({
    btnAdd: { handler: (me) => () => me.#add() },
    recipients: { store: (me) => me.#recipients },
    btnSend: { handler: (me) => () => me.send() },
    // Without an item the three parts are undefined instead of an error.
    trackViewConfig: (me) => {
      const { TQ_LOC, CUSTOMER_NO, VAS_CTL_NO } = me.getItem() ?? {};
      return { category: 'Cost Savings/Email Receipt', linker: [TQ_LOC, CUSTOMER_NO, VAS_CTL_NO] };
    },
  });

  readonly #recipients = new Store({ model: Recipient });

  /**
   * An address that is typed but not added yet counts as a change too.
   */
  get isChanged() {
    return !!this.#recipients.count || !!this.getTxtEmail()!.getValue();
  }

  protected override ready() {
    super.ready();
    leaveWithAccount(this);
    this.keep(this.#recipients);
    // The field's own action does the same as the button.
    this.getTxtEmail()!.on('action', () => this.#add());
  }

  /**
   * What is no address stays in the field to be corrected; only an accepted one empties it. Blanks
   * around it are dropped before the check, so they neither fail it nor get into the list.
   */
  #add() {
    const field = this.getTxtEmail()!;
    const EMAIL = field.getValue().trim();
    if (!isMailAddress(EMAIL)) {
      void notice.alert({ title: 'Error', message: 'The email is not valid.' });
      return;
    }
    this.#recipients.add({ EMAIL });
    field.setValue('');
  }

  async send() {
    const addresses = this.#recipients.rows.map(({ EMAIL }) => EMAIL);
    if (!addresses.length) {
      void notice.alert({ title: 'Required Fields', message: 'One or more email addresses required.' });
      return;
    }
    const item = this.getItem()!;
    const { TQ_LOC, CUSTOMER_NO, VAS_CTL_NO, CURR_NATL_ACCT_NO } = item;
    // All recipients travel in one text: a and b become a;b. The account number goes out under
    // another name than the item has for it.
    const receipt = {
      TQ_LOC,
      CUSTOMER_NO,
      VAS_CTL_NO,
      NATL_ACCT_NO: CURR_NATL_ACCT_NO,
      EMAIL_TO_ADDRESS: addresses.join(';'),
    };
    // The check runs inside `send`, so it belongs to submitting and comes right before the
    // request. Where it says no, the answer is that of an unsuccessful request.
    await submit({
      send: async () =>
        (await isAsSeen(item, this.getSeen()!))
          ? sendNew('receipt', this, (options) => costSavings.costSavingsEmail(receipt, options))
          : { success: false },
      leave: this,
    });
  }
}
