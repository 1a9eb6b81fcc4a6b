/*
 * Lets a person add items to a count group that its list doesn't have, one after another in the
 * same tray. As the tray gets ready, it puts a blank manual item, filled with the group's keys,
 * into the form. Saving validates the form, asks the server when there is a connection, adds the
 * item to the group's ITEMS and puts the next blank one in its place. The item in the form is the
 * shared state: its replacement also tells a late second save that its work is done.
 */
import { bindings, define, Display, element } from '../../foundation/component';
import { facts } from '../../components/displays/labelled';
import { AddButton } from '../../components/entries';
import { Tray } from '../../components/panels/tray';
import { isForNobody } from '../../data/request/failure-message';
import { notice } from '../../data/request/notice';
import { session } from '../../data/session/current';
import { checkValidation } from '../../components/validation';
import { ITEM_TYPE } from '../kinds';
import { torvekMobileInventory } from '../operations';
import type { Group } from '../records/group';
import { Item } from '../records/item';
import { ManualItemForm } from './manual-item-form';

class GroupInfo extends define(Display, {
  type: 'count_display_group_info',
  settings: { group: null as Group | null },
}) {
  static css = 'section';

  override template() {
    // The group has to be set by the time this is drawn, as destructuring null would throw.
    const { STOREROOM_NO, TQ_LOC, COUNT_PLAN_ID, GROUP_ID, USER_ID } = this.getGroup()!;
    return facts([
      ['Storeroom Number:', STOREROOM_NO],
      ['TQ Location:', TQ_LOC],
      ['Count Plan ID:', COUNT_PLAN_ID],
      ['Group ID:', GROUP_ID],
      ['User ID:', USER_ID],
    ]);
  }
}

/** An item that isn't on the list, below those that were added before. */
const newItem = ({
  id,
  ITEMS,
  QUARN_MODEL,
  PLAN_TYPE,
  TQ_LOC,
  GROUP_ID,
  COUNT_PLAN_ID,
  STOREROOM_NO,
}: Group) =>
  new Item({
    TYPE: ITEM_TYPE.MANUAL,
    LINE_NO: ITEMS.getNextManualLine(),
    PAGE_NO: '0',
    NEW_MANUAL_ITEM: true,
    groupId: id,
    QUARN_MODEL,
    PLAN_TYPE,
    TQ_LOC,
    GROUP_ID,
    COUNT_PLAN_ID,
    STOREROOM_NO,
  });

/** Whether the server knows such an item; the person hears why not. */
async function isAccepted(item: Item): Promise<boolean> {
  // The request's own error and timeout popups are off: a refusal is told by the alert below, and
  // a missing answer counts as acceptance.
  const outcome = await torvekMobileInventory.validateSingleManualItem(
    {
      mfrCtlNo: item.MFR_CTL_NO,
      groupSerialNo: item.GROUP_SERIAL_NO,
      itemNo: item.ITEM_NO,
      description: item.DESCRIPTION,
      tqLoc: item.TQ_LOC,
      count: item.ACTUAL_COUNT,
      lotNo: item.LOT_NO,
      actualItemLength: item.ACTUAL_ITEM_LENGTH,
      actualItemWidth: item.ACTUAL_ITEM_WIDTH,
    },
    { showErrorPopup: false, showTimeoutPopup: false },
  );
  // Without an answer it is as without a connection, which a device in a storeroom may not notice.
  if (outcome.success || outcome.fate === 'unknown') return true;
  if (isForNobody(outcome)) return false;
  const error: unknown = outcome.data?.error;
  // Only a string is shown as it came; an error of another type, or none, gives the general
  // sentence.
  const message = typeof error === 'string' ? error : 'There was a problem validating the item.';
  void notice.alert({ title: 'Error', message });
  return false;
}

/** Adds what stands on the shelf and not on the list. */
export class ManualItemTray extends define(Tray, {
  type: 'count_panel_manual_item',
  settings: {
    title: 'Add Item',
    destroyOnHide: true,
    group: null as Group | null,
    item: null as Item | null,
  },
  events: {} as { added: [item: Item] },
  eConfig: {
    groupInfo: element(GroupInfo),
    form: element(ManualItemForm),
    btnCancel: null,
    btnAnother: element(AddButton, { text: 'Add Another Item', icon: null, kind: 'steel' }),
    btnSave: { text: 'Add' },
  },
  eLayout: ['header', 'groupInfo', 'form', { name: 'footer', children: ['btnAnother', 'btnSave'] }],
}) {
  /**
   * The form follows the tray's item, so that setItem alone is enough to start the next entry.
   */
  static bindings = bindings<ManualItemTray>({
    groupInfo: { group: (me) => me.getGroup() },
    form: { value: (me) => me.getItem() },
    btnAnother: { handler: (me) => () => me.save() },
  });

  protected override ready() {
    super.ready();
    this.setItem(newItem(this.getGroup()!));
  }

  /** Adds the item and begins the next one; false when something is wrong with it. */
  protected override async save(): Promise<boolean> {
    // Both are taken before the wait for the server, so that the item can be compared afterwards
    // with the one then in the form.
    const [group, item] = [this.getGroup()!, this.getItem()!];
    if (!this.getOpen() || !checkValidation(this.getForm()!.validate())) return false;
    // Offline the server isn't asked, and the form's validation alone decides.
    if (session.isOnline && !(await isAccepted(item))) return false;
    // The second half of a double tap.
    if (this.isEnded || item !== this.getItem()) return false;
    item.ACTUAL_COUNT_ORIG = item.ACTUAL_COUNT;
    group.ITEMS.add(item);
    // This comes after the add, since newItem takes its line number from ITEMS. Of two saves that
    // wait with the same item, the first gets here; the second then finds another item in the form
    // and returns false, so the item is added once.
    this.setItem(newItem(group));
    this.fire('added', item);
    return true;
  }
}
