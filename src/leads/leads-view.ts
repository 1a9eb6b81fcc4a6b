import { MasterNavContainer } from '../components/navigation';
import { bindings, define, element } from '../foundation/component';
import { LeadDetail } from './detail/lead-detail';
import { MyLeads } from './list/my-leads';
import type { Lead } from './records/lead';

/** The leads of a location beside the one that was chosen. */
export class LeadsView extends define(MasterNavContainer, {
  type: 'my_leads',
  settings: { tqLoc: '' },
  eConfig: { titlebar: null, master: element(MyLeads) },
}) {
  static bindings = bindings<LeadsView>({
    master: {
      tqLoc: (me) => me.getTqLoc(),
      openFirst: (me) => me.isFree,
      marked: ({ shown }) => {
        const id = shown instanceof LeadDetail ? shown.lead.LEAD_ID : null;
        return ({ LEAD_ID }: Lead) => LEAD_ID === id;
      },
    },
  });
}
