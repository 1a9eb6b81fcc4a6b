import { fastFind } from '../../components/lookups';
import { serverSource } from '../../data/request/server-source';
import { user } from '../../data/session/current';
import { store, type Params } from '../../data/store';
import { define } from '../../foundation/component';
import { callPlanRollup } from '../operations';
import { Rollup } from '../records/plan';

// Who they are doesn't change with what they have to do.
const Representatives = store({ model: Rollup, source: serverSource({ ...callPlanRollup, shows: [] }) });

/** A representative with call plans; the empty field offers all of the location. */
export class CallPlanRep extends define(fastFind.FastFind, {
  type: 'tq_fast_find_call_plan_rep',
  settings: { minChars: 0, queryParam: 'QUERY', displayField: 'VALUE', valueField: 'KEY' as string | null },
}) {
  static source = Representatives;

  protected override get params(): Params {
    return { TQ_LOC: user.currentRollup?.tq_loc, ROLLUP_TYPE: 'REP' };
  }

  protected override ready() {
    super.ready();
    // Whether it has just been opened, or what was chosen has just been taken away.
    this.follow(
      () => this.getExpanded() && !this.getValue(),
      (isFree) => {
        if (!isFree) return;
        this.setParams({ QUERY: '   ' });
        void this.getStore()?.reload();
      },
    );
  }
}
