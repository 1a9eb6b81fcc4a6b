/*
 * Draws the history entries it is handed as rows, in the order they come in, and loads nothing
 * itself. An empty list gives a line of text instead.
 */
import { labelled } from '../../components/displays/labelled';
import { define, Display, html } from '../../foundation/component';
import { readDate, writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { toProperCase } from '../../foundation/text';
import type { HistoryEntry } from '../records/task';

/**
 * Text that can't be read as a date is shown just as it came, so an odd timestamp still appears. A
 * missing one becomes an empty string through the default.
 */
function dateText(text = '') {
  const date = readDate(text);
  return date ? writeDate(date, dateFormats.dateLong) : text;
}

/** What has become of an activity, step by step. */
export class TaskHistory extends define(Display, {
  type: 'project_task_history',
  settings: { title: 'Activity History', entries: [] as readonly HistoryEntry[] },
}) {
  static css = 'paper';

  override template() {
    const entries = this.getEntries();
    if (!entries.length) return html`<p class="empty">No History</p>`;
    return html`${entries.map(
      ({ SOURCE, ACTION, TASK_ID, USERID, AUDIT_TMPSTMP }) =>
        html`<div class="row top read">
          <span class="main"
            ><span class="name">${SOURCE} ${ACTION}</span><span class="code">${TASK_ID}</span
            ><span class="small soft">${labelled('By', toProperCase(USERID ?? ''))}</span></span
          ><span class="end small soft">${dateText(AUDIT_TMPSTMP)}</span>
        </div>`,
    )}`;
  }
}
