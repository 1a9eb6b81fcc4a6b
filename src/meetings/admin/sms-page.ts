/*
 * Sends a text message to all attendees of a meeting or to chosen ones. The chosen are rows of a
 * store that the page keeps: an added line begins as an empty attendee, is given the meeting's id
 * so that it can search, and is filled in by what the person picks. Sending reads the ids from
 * those same rows, so the lines hold no choice of their own.
 */
import { FormFooter, Radio, TextArea } from '../../components/fields';
import { ComponentList, ListItem } from '../../components/list/component-list';
import { FastFind } from '../../components/lookups/fast-find';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import { Store } from '../../data/store';
import { checkValidation } from '../../components/validation';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { goToSms } from '../links';
import { meetingService } from '../operations';
import { FilledInPage } from '../page/page-of-meeting';
import { MeetingAttendee, MeetingAttendees } from '../records/attendee';

/**
 * Shared by the picker and the chosen line, so somebody looks the same before and after being
 * picked.
 */
const attendeeLines = ({ fullName, email }: MeetingAttendee) =>
  html`<span class="main"><span class="name">${fullName}</span><span class="small">${email}</span></span>`;

/** Finds somebody among those who come to a meeting. */
class AttendeeFastFind extends define(FastFind, {
  type: 'meetings_field_meeting_attendee_fast_find',
  settings: {
    placeholder: 'Select Attendee',
    displayField: 'fullName',
    valueField: 'meetingAttendeeId',
    dynamicPageId: '',
    pickerTpl: attendeeLines,
  },
}) {
  static source = MeetingAttendees;
  static params = { dynamicPageId: 'dynamicPageId' };
}

class Chosen extends define(Display, {
  type: 'meetings_chosen_attendee',
  settings: { attendee: null as MeetingAttendee | null },
}) {
  override template() {
    return attendeeLines(this.getAttendee()!);
  }
}

/** Looks for somebody until they are chosen. */
class AttendeeItem extends define(ListItem, {
  type: 'meetings_field_meeting_attendee_selector_item',
  eConfig: {
    form: null,
    selAttendee: element(AttendeeFastFind, { flex: 1 }),
    chosen: element(Chosen, { flex: 1 }),
  },
  eLayout: ['selAttendee', 'chosen', 'btnRemove'],
}) {
  static bindings = bindings<AttendeeItem>({
    selAttendee: {
      // The id of the attendee decides which of the two shows: the search while it is empty, the
      // name once it is set.
      when: (me) => !me.attendee.meetingAttendeeId,
      dynamicPageId: (me) => me.attendee.dynamicPageId,
    },
    chosen: { when: (me) => !!me.attendee.meetingAttendeeId, attendee: (me) => me.attendee },
  });

  get attendee() {
    return this.getRecord() as MeetingAttendee;
  }

  /**
   * Keeps those who are chosen in any line out of this line's search. It follows both the field's
   * store and the rows, so the filter is set anew when either changes: with "3" and "5" chosen,
   * neither is offered again.
   */
  updateSelAttendee(field: AttendeeFastFind | null) {
    field?.follow(
      () => [field.getStore(), this.up(AttendeeSelector)?.getStore()?.rows ?? []] as const,
      ([store, chosen]) => {
        const ids = chosen.map((each: MeetingAttendee) => each.meetingAttendeeId);
        const filterFn = ({ meetingAttendeeId }: MeetingAttendee) => !ids.includes(meetingAttendeeId);
        store?.setFilters([{ property: 'meetingAttendeeId', filterFn }]);
      },
    );
    field?.on('select', (_field, [found]) => {
      // Fills the record that is already in the list instead of replacing it; its id is then set,
      // and the line changes from search to name.
      if (found) this.attendee.set(found.getData(true));
    });
  }
}

class AttendeeSelector extends define(ComponentList, {
  type: 'meetings_field_meeting_attendee_selector',
  settings: { item: element(AttendeeItem) },
  eConfig: { btnAdd: { text: 'Add Attendee' } },
}) {}

/** Sends a text message to everybody who comes to a meeting, or to some of them. */
export class SmsPage extends define(FilledInPage, {
  type: 'meetings_page_sms_broadcast',
  settings: { title: 'Send SMS to Meeting Attendees' },
  eConfig: {
    form: element(Container, { cls: 'form' }),
    txtMessage: element(TextArea, {
      label: 'Message',
      placeholder: 'Enter Message',
      errorName: 'Message',
      required: true,
    }),
    rdoSendTo: element(Radio, {
      title: 'Send To',
      value: 'all',
      options: [
        { text: 'All Attendees', value: 'all' },
        { text: 'Specific Attendees', value: 'specific' },
      ],
    }),
    attendees: element(AttendeeSelector),
    footer: element(FormFooter),
  },
  eLayout: [{ name: 'form', children: ['txtMessage', 'rdoSendTo', 'attendees'] }, 'footer'],
}) {
  static bindings = bindings<SmsPage>({
    subTitle: (me) => me.getMeeting()!.title,
    route: (me) => goToSms.hash({ meetingId: me.getMeeting()!.id }),
    attendees: { when: (me) => !me.#isForAll, store: (me) => me.#selected },
    footer: { btnSave: (me) => ({ text: 'Send', handler: () => me.#send() }) },
  });

  /**
   * Belongs to the page and not to the list of lines, so the choices outlast a switch to "All
   * Attendees" and back.
   */
  readonly #selected = this.keep(new Store<MeetingAttendee>({ model: MeetingAttendee }));

  protected get entries() {
    return [this.getTxtMessage()!.getValue(), ...this.#selected.rows.map((each) => each.meetingAttendeeId)];
  }

  get #isForAll() {
    // Anything but "specific" counts as all, also while the radio doesn't exist yet.
    return this.getRdoSendTo()?.getValue() !== 'specific';
  }

  protected override ready() {
    super.ready();
    // An empty line asks among those of this meeting.
    this.follow(
      () => this.#selected.rows,
      (rows) => {
        // Only lines without a meeting are given one; an id that is there stays.
        for (const each of rows) each.dynamicPageId ||= this.getMeeting()!.id;
      },
    );
  }

  async #send() {
    // The form is validated here, before the check of the attendees, which is why `submit` is
    // given no check of its own.
    if (!checkValidation(this.getForm()!.validate())) return;
    const dynamicPageId = this.getMeeting()!.id;
    const message = this.getTxtMessage()!.getValue();
    // Lines in which nobody was picked have no id and are dropped, so a list of empty lines counts
    // as no choice.
    const ids = this.#selected.rows.map((each) => each.meetingAttendeeId).filter(Boolean);
    if (!this.#isForAll && !ids.length) {
      await notice.alert({ title: 'Required Fields', message: 'At least one attendee must be selected' });
      return;
    }
    // One id reads "1 meeting attendee", two read "2 meeting attendees".
    const whom = this.#isForAll
      ? 'all meeting attendees'
      : `${ids.length} meeting attendee${ids.length > 1 ? 's' : ''}`;
    // Just one of the two names is sent, the ids as JSON text. It is settled before the person
    // confirms, as the message is, so what is sent is what the question was about.
    const to = this.#isForAll ? { broadcastAll: true } : { broadcastTo: JSON.stringify(ids) };
    await submit({
      check: null,
      confirm: { title: 'Send Message', message: `Are you sure you wish to send this message to ${whom}?` },
      send: () =>
        sendNew('message', this, (options) =>
          meetingService.sendSMSMessage({ dynamicPageId, message, ...to }, options),
        ),
      done: 'The message was successfully sent',
      leave: this,
    });
  }
}
