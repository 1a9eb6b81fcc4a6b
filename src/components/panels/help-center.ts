/*
 * Shows a fixed list of titles with their descriptions, for reading only. The topics come in as
 * plain objects and are turned into a store of records, because the list draws its rows from one.
 */
import { record, text } from '../../data/record';
import { Store } from '../../data/store';
import { bindings, define, html } from '../../foundation/component';
import { List } from '../list/list';

const HelpTopic = record('help_topic', { title: text(), description: text() });
type HelpTopic = InstanceType<typeof HelpTopic>;

/** What the figures or words of a screen mean. */
export class HelpCenter extends define(List<HelpTopic>, {
  type: 'tq_help_center',
  settings: {
    title: 'Help Center',
    disableTap: true,
    topics: [] as readonly { readonly title: string; readonly description: string }[],
  },
}) {
  static bindings = bindings<HelpCenter>({
    // Derived from `topics`, so callers set those and not a store.
    store: (me) => new Store({ model: HelpTopic, data: me.getTopics() }),
  });

  protected override row({ title, description }: HelpTopic) {
    return html`<div>
      <div class="name">${title}</div>
      <div>${description}</div>
    </div>`;
  }
}
