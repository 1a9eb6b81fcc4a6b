/*
 * Shows one item's names, bin and description above a docked keypad for its entries. Both parts
 * are bound to the page's item, and the page passes on what the keypad and a keyboard-like scanner
 * report as its own events.
 */
import { bindings, Container, define, Display, element, nothing } from '../../foundation/component';
import { facts } from '../../components/displays/labelled';
import { unprocessed } from '../keypad/entries';
import { Keypad } from '../keypad/keypad';
import type { Item } from '../records/item';
import { binOf, namesOf } from './item-info';
import { ScannerKeys } from './scanner-keys';

class RecentActivityInfo extends define(Display, {
  type: 'count_display_recent_activity_info',
  settings: { item: null as Item | null },
}) {
  static css = 'section';

  override template() {
    const item = this.getItem();
    return item
      ? facts([...namesOf(item), binOf(item), ['Description:', item.DESCRIPTION || null]])
      : nothing;
  }
}

/** What has come and gone of an item since the books were last brought up to date. */
export class RecentActivityPage extends define(Container, {
  type: 'count_page_recent_activity',
  settings: {
    title: 'Recent Activity',
    hideBack: true,
    scrollable: true,
    item: null as Item | null,
  },
  events: {} as { action_done: []; scanned: [text: string] },
  eConfig: {
    info: element(RecentActivityInfo),
    keypad: element(Keypad, { docked: 'bottom', entries: unprocessed }),
  },
}) {
  static css = 'paper';
  static bindings = bindings<RecentActivityPage>({
    info: { item: (me) => me.getItem() },
    keypad: { item: (me) => me.getItem() },
  });

  protected override ready() {
    super.ready();
    this.getKeypad()!.on('action_done', () => void this.fire('action_done'));
    // The instance needn't be kept, as its constructor registers the key listeners through the
    // page. The item is read by a function, so that a later one is found too. Quick keys 12345 and
    // then Enter, for example, fire 'scanned', and the item gets back the figures it had before.
    new ScannerKeys(
      this,
      () => this.getItem(),
      (text) => this.fire('scanned', text),
    );
  }
}
