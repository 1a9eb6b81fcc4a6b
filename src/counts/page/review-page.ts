import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { Store } from '../../data/store';
import { session } from '../../data/session/current';
import type { Group } from '../records/group';
import { Item } from '../records/item';
import { ItemList } from './item-list';

/** What was counted on this device, before it is sent. */
export class ReviewPage extends define(Container, {
  type: 'count_page_review',
  settings: { layout: 'fit' as const, hideBack: true, group: null as Group | null },
  events: {} as { action_back: []; action_submit: []; action_email: [] },
  eConfig: {
    items: element(ItemList, { disableTap: true, disableSelection: true }),
    footer: element(Footer),
    btnCancel: element(Button, { text: 'Cancel' }),
    btnSubmit: element(Button, { text: 'Submit', kind: 'go' }),
    btnEmail: element(Button, { text: 'Send Email', kind: 'go' }),
  },
  eLayout: ['items', { name: 'footer', children: ['btnCancel', 'btnSubmit', 'btnEmail'] }],
}) {
  static bindings = bindings<ReviewPage>({
    btnCancel: { handler: (me) => () => me.fire('action_back') },
    btnSubmit: {
      when: (me) => !me.getGroup()?.USE_EMAIL,
      disabled: () => !session.isOnline,
      handler: (me) => () => me.fire('action_submit'),
    },
    btnEmail: {
      when: (me) => !!me.getGroup()?.USE_EMAIL,
      disabled: () => !session.isOnline,
      handler: (me) => () => me.fire('action_email'),
    },
  });

  protected override ready() {
    super.ready();
    // Also what the filter of the list hides: all of it is sent.
    const data = this.getGroup()?.ITEMS.allRows.filter((item) => item.LOCAL_USER_UPDATED);
    const sorters = [{ property: 'PAGE_SORT' }];
    this.getItems()!.setStore(this.keep(new Store({ model: Item, data, sorters })));
  }
}
