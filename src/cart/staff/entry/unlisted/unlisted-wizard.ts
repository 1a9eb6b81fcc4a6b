import { Wizard } from '../../../../components/navigation';
import { pages } from '../../../../components/pages';
import { notHere } from '../../../../components/submit';
import { notice } from '../../../../data/request/notice';
import { user } from '../../../../data/session/current';
import { bindings, create, define, element } from '../../../../foundation/component';
import { Button, Footer } from '../../../../foundation/controls';
import type { Product } from '../../../../products/records/product';
import { isAtBranch } from '../../../at-branch';
import { order } from '../../../current';
import { CustomerStep, InformationStep, UnlistedItemReview } from './steps';
import { UnlistedItem } from './unlisted-item';

/** An order asks of it only what both have. */
const asProduct = (item: UnlistedItem) => item as unknown as Product;

/** Describes an item that isn't in the catalogue, and puts it on a line of its own. */
class UnlistedItemWizard extends define(Wizard, {
  type: 'om_wizard_z_code_create',
  settings: { title: 'Add Z-Coded Item', returnsFromEdit: true, item: null as UnlistedItem | null },
  eConfig: {
    itemInfo: element(InformationStep),
    customerInfo: element(CustomerStep),
    review: element(UnlistedItemReview),
  },
}) {
  static bindings = bindings<UnlistedItemWizard>({
    itemInfo: { item: (me) => me.getItem() },
    customerInfo: { item: (me) => me.getItem() },
    review: { item: (me) => me.getItem(), edit: (me) => (step: number) => me.editStep(me.pages[step]!) },
  });

  protected override async finish() {
    // Nobody has looked at a step that was changed once more and left with "Back".
    if (!(await this.holdsStill())) return;
    // Who described it at a branch may have gone to a region since, where no order can begin.
    if (!order.hasOpenOrder() && !isAtBranch('add Z-Coded items')) return;
    // An order that has only a customer so far is begun first.
    const item = asProduct(this.getItem()!);
    const isBegun = !order.isPhantomOrder() || (await order.createEmptyOrder()).success;
    if (!isBegun) return;
    // It may have arrived with the try before.
    const { success, added } = await order.addToCart(item);
    if (success || added?.includes(item)) await this.closeWizard();
  }
}

export async function addUnlistedItem() {
  if (!user.isUldaUser) return;
  // Everybody is offered it, also where they may only look.
  if (!user.hasAccess('placeOrder')) return void notice.alert(notHere());
  if (!isAtBranch('add Z-Coded items')) return;
  await pages.addItemToTab(create(UnlistedItemWizard, { item: new UnlistedItem() }));
}

/** Offers that where a search has found nothing. */
export class UnlistedItemFooter extends define(Footer, {
  type: 'om_form_z_code_footer',
  settings: { searchTerm: '', docked: null },
  eConfig: {
    btnAddZCode: element(Button, { text: 'Add Z-Coded Item', kind: 'go', handler: addUnlistedItem }),
  },
}) {}
