/*
 * Shows the finished saving and offers two ways to keep it. Both buttons end in the `save`
 * callback that the owner passes in: Save calls it with false, Finish Later with true. Finish
 * Later is there only while the item isn't saved yet, and it asks for a reminder date first where
 * the item has none.
 */
import { DateSheet } from '../../components/dates';
import { bindings, Container, create, define, element } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { ItemDisplay } from '../item/item-display';
import type { Item } from '../records/item';

/** The saving as it will be kept. */
export class ReviewItem extends define(Container, {
  type: 'cost_savings_panel_review_item',
  settings: {
    title: 'Cost Savings Review',
    scrollable: true,
    item: null as Item | null,
    /** Keeps it; finishing later needs a day on which somebody is reminded. */
    save: null as ((isLater: boolean) => unknown) | null,
  },
  eConfig: {
    display: element(ItemDisplay),
    buttons: element(Container, { cls: 'form' }),
    btnSave: element(Button, { text: 'Save', kind: 'go', lookFirst: true }),
    btnLater: element(Button, { text: 'Finish Later', lookFirst: true }),
  },
  eLayout: ['display', { name: 'buttons', children: ['btnSave', 'btnLater'] }],
}) {
  static css = 'paper savings-page';
  static bindings = bindings<ReviewItem>({
    display: { item: (me) => me.getItem() },
    btnSave: { handler: (me) => () => me.getSave()!(false) },
    btnLater: { when: (me) => !me.getItem()?.isSaved, handler: (me) => () => me.#finishLater() },
  });

  #finishLater() {
    const item = this.getItem()!;
    if (item.REMINDER_DATE) return this.getSave()!(true);
    const sheet = create(
      DateSheet,
      { title: 'Reminder Date', minDate: new Date(), destroyOnHide: true },
      this,
    );
    // The day goes into the item before `save` runs, so that what is kept already carries it. Only
    // this handler saves: a sheet closed without a change keeps nothing.
    sheet.on('change', (_sheet, day) => {
      item.set('REMINDER_DATE', day);
      void this.getSave()!(true);
    });
    sheet.show();
    return undefined;
  }
}
