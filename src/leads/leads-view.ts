import { MasterNavContainer } from '../components/navigation';
import { bindings, define, element } from '../foundation/component';
import { LeadDetail } from './detail/lead-detail';
import { MyLeads } from './list/my-leads';
import type { Lead } from './records/lead';

/** The leads of a location beside the one that was chosen. */
export class LeadsView extends define(MasterNavContainer, {
  type: 'leads_view',
  settings: { tqLoc: '' },
  eConfig: { titlebar: null, master: element(MyLeads) },
}) {
  static bindings = bindings<LeadsView>({
    master: {
      tqLoc: (me) => me.getTqLoc(),
      openFirst: (me) => me.isFree,
      marked: ({ shown }) => {
        const id = shown instanceof LeadDetail ? shown.getLeadId() : null;
        return ({ LEAD_ID }: Lead) => LEAD_ID === id;
      },
    },
  });

  override get place() {
    return this.getTqLoc();
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => this.#readNow,
      (row) => row?.set(statusOf((this.shown as LeadDetail).lead), { dirty: false }),
    );
  }

  /** The row that still says "unread" of the lead beside the list: the server has marked it by its opening. */
  get #readNow(): Lead | null {
    const lead = this.shown instanceof LeadDetail ? this.shown.lead : null;
    const row = lead && this.getMaster()!.getList()!.getStore()!.getById(lead.LEAD_ID);
    return row?.IS_UNREAD && !lead!.IS_UNREAD ? row : null;
  }
}

const statusOf = ({ STATUS_CD, STATUS_DESC }: Lead) => ({ STATUS_CD, STATUS_DESC });
