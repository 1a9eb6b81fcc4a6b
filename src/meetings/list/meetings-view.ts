/*
 * Places the meeting list beside the page that is open and marks the row of the meeting that this
 * page belongs to.
 */
import { MasterNavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';
import { bindings, type Component, define, element } from '../../foundation/component';
import type { Meeting } from '../records/meeting';
import { MeetingList } from './meeting-list';

/** The meetings beside the one that was chosen. */
export class MeetingsView extends define(MasterNavContainer, {
  type: 'meetings_view',
  eConfig: { titlebar: null, master: element(MeetingList) },
}) {
  static bindings = bindings<MeetingsView>({
    master: {
      marked: ({ shown }) => {
        // The page may be missing or have no meeting; `chosen` is then undefined, which equals no
        // meeting's id, and no row is marked.
        const page = shown as (Component & { getMeeting?(): Meeting | null }) | null;
        const chosen = page?.getMeeting?.()?.id;
        return ({ id }: Meeting) => id === chosen;
      },
    },
  });

  override get place() {
    return user.currentRollup?.id ?? null;
  }
}
