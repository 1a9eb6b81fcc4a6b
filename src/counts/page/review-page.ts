import { bindings, define, element } from '../../foundation/component';
import { FormFooter } from '../../components/fields';
import { Store } from '../../data/store';
import { session } from '../../data/session/current';
import type { Group } from '../records/group';
import { Item } from '../records/item';
import { ItemList } from './item-list';

/** What was counted on this device, before it is sent. */
export class ReviewPage extends define(ItemList, {
  type: 'count_page_review',
  settings: {
    hideBack: true,
    disableTap: true,
    disableSelection: true,
    group: null as Group | null,
    submit: null as (() => unknown) | null,
  },
  eConfig: { footer: element(FormFooter) },
}) {
  static bindings = bindings<ReviewPage>({
    footer: {
      btnSave: (me) => ({
        text: me.getGroup()!.USE_EMAIL ? 'Send Email' : 'Submit',
        disabled: !session.isOnline,
        handler: () => me.getSubmit()!(),
      }),
    },
  });

  protected override ready() {
    super.ready();
    // Also what the filter of the list hides: all of it is sent.
    const data = this.getGroup()!.ITEMS.allRows.filter((item) => item.LOCAL_USER_UPDATED);
    this.setStore(this.keep(new Store({ model: Item, data, sorters: [{ property: 'PAGE_SORT' }] })));
  }
}
