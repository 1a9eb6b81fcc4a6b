/*
 * Shows the details of one branch in a tray that slides in from the left and can only be
 * acknowledged. The tray holds the branch record and passes it to a display, which lays it out in
 * three sections: where it belongs, how to reach it and who manages it. Nothing is loaded or
 * changed here.
 */
import { cityLine, lines, phoneLink } from '../../../../components/displays/contact';
import { section, labelled } from '../../../../components/displays/labelled';
import { Tray } from '../../../../components/panels/tray';
import { bindings, define, Display, element, html, nothing } from '../../../../foundation/component';
import type { Branch } from '../records/branch';
import { dashed } from '../../../../foundation/text';

/**
 * An empty number gives no line at all, so the "PRIMARY" mark can't stand there alone.
 */
const phone = (number: string) =>
  number ? html`${phoneLink(number)} <span class="small soft">PRIMARY</span>` : nothing;

class BranchDisplay extends define(Display, { type: 'om_display_branch_info' }) {
  override template(branch: Branch | null) {
    // The tray's branch is null until one is set, and the display stays empty for that time.
    if (!branch) return nothing;
    const { TQ_LOC, SHIP_TO_NAME, SHIP_TO_CITY, SHIP_TO_STATE, GEN_MANAGER } = branch;
    const { SHIP_TO_ADDR1, SHIP_TO_ADDR2, SHIP_TO_ADDR3 } = branch;
    return html`${section(
      'Overview',
      html`${lines(
        labelled('Division', dashed(branch.DIVISION, branch.DIVISION_NAME)),
        labelled('Group', dashed(branch.GROUP, branch.GROUP_NAME)),
      )}`,
    )}${section(
      'Contact Information',
      html`${lines(
        dashed(TQ_LOC, SHIP_TO_NAME),
        SHIP_TO_ADDR1,
        SHIP_TO_ADDR2,
        SHIP_TO_ADDR3,
        cityLine(SHIP_TO_CITY, SHIP_TO_STATE, branch.postalCode),
        phone(branch.PHONE_NO),
      )}`,
    )}${section('General Manager', html`${GEN_MANAGER}`)}`;
  }
}

/** What is known of a place that goods come from. */
export class BranchInfo extends define(Tray, {
  type: 'om_panel_branch_info',
  settings: { edge: 'left', destroyOnHide: true, branchInfo: null as Branch | null },
  eConfig: {
    disBranch: element(BranchDisplay),
    btnCancel: null,
    btnSave: { text: 'Ok', kind: 'steel' },
  },
  eLayout: ['...', 'disBranch'],
}) {
  /**
   * Title and content are both read from `branchInfo`, so they can't speak of different branches.
   * The title puts the code before the short name.
   */
  static bindings = bindings<BranchInfo>({
    title: (me) => `${me.getBranchInfo()?.TQ_LOC} ${me.getBranchInfo()?.SHORT_NAME}`,
    disBranch: { data: (me) => me.getBranchInfo() },
  });
}
