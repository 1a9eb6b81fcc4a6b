/*
 * Lists everything an alert tells in two columns, sorted by name to begin with. The alert's
 * details are turned into rows of a store that belongs to this list, and they are loaded again
 * when they change. The alert has to be set before the list gets ready, because from then on it is
 * read without a check for null.
 */
import { List } from '../../components/list/list';
import { record, text } from '../../data/record';
import { Store } from '../../data/store';
import { bindings, define, html } from '../../foundation/component';
import type { Alert } from '../records/alert';
import { valueText } from '../records/alert-field';
import './alert-details.css';

/**
 * The value is kept as finished text, so sorting by it compares what is shown and not the number
 * or date behind it.
 */
class Detail extends record('alert detail', { NAME: text(), DISPLAY_VALUE: text() }) {}

/** Everything that an alert tells, by name. */
export class AlertDetails extends define(List<Detail>, {
  type: 'alerts_list_alert_details',
  settings: { title: 'Alert Details', disableTap: true, striped: true, alert: null as Alert | null },
  eConfig: {
    columnHeader: {
      headers: [
        { text: 'Detail Name', sort: 'NAME' },
        { text: 'Detail Value', sort: 'DISPLAY_VALUE' },
      ],
      sorter: { property: 'NAME', direction: 'ASC' },
    },
  },
}) {
  static bindings = bindings<AlertDetails>({ subTitle: (me) => me.getAlert()?.NAME ?? '' });

  readonly #details = this.keep(new Store({ model: Detail }));

  protected override ready() {
    super.ready();
    // Its rule may have changed just now: what it shows since then is still on its way.
    this.follow(
      () => this.getAlert()!.details.map((each) => ({ NAME: each.NAME, DISPLAY_VALUE: valueText(each) })),
      (details) => this.#details.loadData(details),
    );
    this.setStore(this.#details);
  }

  /**
   * The two spans stand in the order of the column headers.
   */
  protected override row({ NAME, DISPLAY_VALUE }: Detail) {
    return html`<span>${NAME}</span><span>${DISPLAY_VALUE}</span>`;
  }
}
