/*
 * Takes a signature and a printed name and leaves the rest to `sign`, which gets the whole panel
 * and with it the fields, `item` and `seen`. Both fields are required. The panel itself sends
 * nothing and only answers through `isChanged` whether something has been entered.
 */
import { Signature, Text } from '../../components/fields';
import { enteredIn } from '../../components/fields/entered';
import { leaveWithAccount } from '../../components/navigation';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import type { Item } from '../records/item';
import { type Seen, sign } from '../workflow';

/** The customer signs on the device. Nothing counts before the server has it. */
export class SignItem extends define(Container, {
  type: 'cost_savings_panel_sign_item',
  settings: {
    title: 'Sign Cost Savings',
    scrollable: true,
    item: null as Item | null,
    seen: null as Seen | null,
  },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    txtName: element(Text, {
      name: 'PRINT_SIGNATURE',
      label: 'Print Name',
      placeholder: 'Enter Name',
      errorName: 'Print Name',
      required: true,
    }),
    signature: element(Signature, { name: 'SIGNATURE', required: true }),
    footer: element(Footer),
    btnContinue: element(Button, { text: 'Continue', kind: 'go' }),
  },
  eLayout: [
    { name: 'fields', children: ['signature', 'txtName'] },
    { name: 'footer', children: ['btnContinue'] },
  ],
}) {
  static bindings = bindings<SignItem>({
    btnContinue: { handler: (me) => () => sign(me) },
    // `getItem` may give null, and then the linker has three undefined parts.
    trackViewConfig: (me) => {
      const { TQ_LOC, CUSTOMER_NO, VAS_CTL_NO } = me.getItem() ?? {};
      return { category: 'Cost Savings/Sign Item', linker: [TQ_LOC, CUSTOMER_NO, VAS_CTL_NO] };
    },
  });

  /**
   * Given as a function, the two values can be read anew at a later call; a plain list would hold
   * what stood there when the panel was made.
   */
  readonly #isEntered = enteredIn(this, () => [
    this.getTxtName()!.getValue(),
    this.getSignature()!.getValue(),
  ]);

  get isChanged() {
    return this.#isEntered();
  }

  protected override ready() {
    super.ready();
    leaveWithAccount(this);
  }
}
