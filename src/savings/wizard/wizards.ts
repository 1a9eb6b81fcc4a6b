import { leaveWithAccount, Wizard } from '../../components/navigation';
import { submit } from '../../components/submit';
import { bindings, type Component, define, element, named } from '../../foundation/component';
import type { Item } from '../records/item';
import { save } from '../save';
import { tellSaved } from '../workflow';
import { CreateItem } from './create-item';
import { ItemInformation } from './item-information';
import { ReviewItem } from './review-item';

/** Leads to a new record of what was saved. All steps edit one record, which nobody else sees before it is saved. */
export class CreateWizard extends define(Wizard, {
  type: 'cost_savings_wizard_create',
  settings: {
    item: null as Item | null,
    /** The customer is known and stays. */
    isFixed: false,
    beside: named<Component>('cost_savings_view'),
  },
  eConfig: {
    nav: null,
    createItem: element(CreateItem),
    itemInformation: element(ItemInformation),
    reviewItem: element(ReviewItem),
  },
}) {
  static bindings = bindings<CreateWizard>({
    title: (me) => me.activeItem?.getTitle(),
    createItem: { item: (me) => me.getItem(), isFixed: (me) => me.getIsFixed() },
    itemInformation: { value: (me) => me.getItem()! },
    reviewItem: {
      item: (me) => me.getItem(),
      save: (me) => (isLater: boolean) => me.#save(isLater),
    },
    trackViewConfig: (me) => {
      const { TQ_LOC, CUSTOMER_NO, VAS_CTL_NO } = me.getItem() ?? {};
      const category = me.getCreateItem() ? 'Cost Savings/Create' : 'Cost Savings/Edit';
      return { category, linker: [TQ_LOC, CUSTOMER_NO, VAS_CTL_NO] };
    },
  });

  protected override ready() {
    super.ready();
    leaveWithAccount(this);
  }

  /** What has come only now is still to be filled in; the first step doesn't wait for it. */
  protected override async mayLeave(step: Component) {
    const [first, information] = [this.getCreateItem(), this.getItemInformation()];
    if (step === first) await first.fetchCustomer();
    if (step === first && first.awaitsTemplate) return true;
    if (first?.lacksTemplate) return (await first.fetchTemplate()) && step === first;
    return step !== information || information.fetchEmployee();
  }

  async #save(isLater: boolean) {
    const item = this.getItem()!;
    const isNew = !item.isSaved;
    const isDone = await submit({ send: async () => ({ success: await save(item) }), leave: this });
    if (isDone) await tellSaved(item, isNew && !isLater);
  }
}

/** The same steps for a record that is there. */
export class EditWizard extends define(CreateWizard, {
  type: 'cost_savings_wizard_edit',
  eConfig: { createItem: null, itemInformation: { title: 'Edit Cost Savings' } },
}) {}
