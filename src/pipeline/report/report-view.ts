/*
 * Sets the report list beside the page opened from it and marks the row that this page belongs to.
 */
import { MasterNavContainer } from '../../components/navigation';
import { bindings, define, element } from '../../foundation/component';
import type { ReportQuery } from '../links';
import { ReportList } from './report-list';
import type { ReportRow } from '../records/report-row';

/** The report of a location beside those below it. */
export class ReportView extends define(MasterNavContainer, {
  type: 'pipeline_report_view',
  settings: { asked: {} as ReportQuery },
  eConfig: { titlebar: null, master: element(ReportList) },
}) {
  static bindings = bindings<ReportView>({
    master: {
      asked: (me) => me.getAsked(),
      marked: ({ shown }) => {
        // Any other page leaves tqLoc undefined, and then no row is marked.
        const { tqLoc, custNo } = shown instanceof ReportList ? shown.getAsked() : {};
        // Without an account the location alone decides; with one, both must match.
        return ({ TQ_LOC, CUST_NO, CORP_NO }: ReportRow) =>
          !!tqLoc && TQ_LOC === tqLoc && (!custNo || custNo === (CUST_NO || CORP_NO));
      },
    },
  });
}
