/*
 * Shows an opened meeting: its description, the pages the organiser has written, the badge
 * scanners and the actions. Every part takes its data from the one meeting setting, which must be
 * there from the start, and the bindings decide from it which parts appear. Content pages open
 * from here directly, while surveys and the administration go through their addresses. Once ready,
 * the page registers a renewal of the meeting.
 */
import { actionButtons, type Action } from '../../components/actions';
import { section } from '../../components/displays/labelled';
import { leavePage } from '../../components/navigation';
import { ActionPanel } from '../../components/panels/action-panel';
import { renewWhenOld } from '../../components/renew-when-changed';
import { Tools, type Tool } from '../../components/tools/tools';
import { notice } from '../../data/request/notice';
import { user } from '../../data/session/current';
import { device } from '../../device/device';
import { bindings, create, define, Display, element, html, nothing } from '../../foundation/component';
import { leaveMeeting, renewMeeting } from '../access';
import { ContentPageView } from '../content/content-page';
import { meetingKeys } from '../keys';
import { goToAdmin, goToMeeting, goToSurvey } from '../links';
import { meetingService } from '../operations';
import type { ContentPage, Meeting } from '../records/meeting';
import { scanBadge } from '../scanner/scan-badge';
import { daysOf } from './days';
import { PageOfMeeting } from './page-of-meeting';
import './meeting-page.css';

class MeetingHeader extends define(Display, { type: 'meetings_display_meeting_header' }) {
  override template(meeting: Meeting) {
    const { eventIcon, description, location, contentPages } = meeting;
    // An icon that can't be loaded hides itself, so that no broken image stands above the
    // description.
    const hide = ({ target }: Event) => void ((target as HTMLElement).hidden = true);
    return html`<div class="section event-about">
        ${eventIcon ? html`<img class="event" src=${eventIcon} alt="" @error=${hide} />` : nothing}
        <p>${description}</p>
      </div>
      ${section('Location', html`<p>${location}</p>`)}${section('Duration', html`<p>${daysOf(meeting)}</p>`)}${
        contentPages.length
          ? html`<div class="more-information"><h3 class="heading">More Information</h3></div>`
          : nothing
      }`;
  }
}

/** Reads badges, each kind for a form of its own. */
class Scans extends define(Display, { type: 'meetings_scans' }) {
  static css = 'form';
  override template(meeting: Meeting) {
    // One button for each option: an option named 'Visitor' gives 'Scan Visitor QR Code'.
    const scans = meeting.scannerOptions.map((option): Action => ({
      text: `Scan ${option.name} QR Code`,
      icon: 'barcode',
      // Outside a native device the buttons stay visible but can't be used.
      disabled: () => !device.isNative,
      handler: () => scanBadge(meeting, option),
    }));
    return html`${actionButtons(scans, meeting, () => 'onward')}`;
  }
}

/** What the person can do in the meeting that they have opened. */
export class MeetingPage extends define(PageOfMeeting, {
  type: 'meetings_page_meeting',
  eConfig: {
    meetingHeaderDisplay: element(MeetingHeader),
    contentPageActions: element(Tools),
    scannerOptionActions: element(Scans),
    actionPanel: element(ActionPanel, { title: 'Actions' }),
  },
}) {
  static bindings = bindings<MeetingPage>({
    title: (me) => me.getMeeting()!.title,
    route: (me) => goToMeeting.hash({ meetingId: me.getMeeting()!.id }),
    meetingHeaderDisplay: { data: (me) => me.getMeeting() },
    contentPageActions: {
      // The same condition puts the 'More Information' heading at the end of the header, so the
      // heading and these tools come and go together.
      when: (me) => me.getMeeting()!.contentPages.length > 0,
      subject: (me) => me.getMeeting(),
      tools: (me) => me.getMeeting()!.contentPages.map((each) => me.#toolFor(each)),
    },
    scannerOptionActions: {
      when: (me) => me.getMeeting()!.scannerOptions.length > 0,
      data: (me) => me.getMeeting(),
    },
    actionPanel: {
      // The download has no condition of its own and depends on this one. A private meeting offers
      // it with signing out, a public one that the person administers offers it with the
      // administration, and a public one for anybody else has no panel.
      when: (me) => me.getMeeting()!.privateFlag || me.getMeeting()!.isAdmin,
      actions: (me) => [
        {
          text: 'Sign Out of Meeting',
          icon: 'sign-out-alt',
          // A public meeting has no sign-out; its panel is there for administrators.
          when: () => me.getMeeting()!.privateFlag,
          handler: () => me.#signOut(),
        },
        { text: 'Download Scanned Attendees', icon: 'download', handler: () => me.#download() },
        {
          text: 'Administration',
          icon: 'cog',
          when: () => me.getMeeting()!.isAdmin,
          handler: () => goToAdmin({ meetingId: me.getMeeting()!.id }, { force: true }),
        },
      ],
    },
  });

  protected override ready() {
    super.ready();
    renewWhenOld(
      this,
      () => null,
      (told) => renewMeeting(this.getMeeting()!, told),
    );
  }

  #toolFor(contentPage: ContentPage): Tool<Meeting> {
    return {
      text: contentPage.name,
      async page(meeting) {
        // A written page is created here and returned to be shown. A survey has an address of its
        // own, so it is opened by navigating and null says that there is no page to show here.
        if (!contentPage.surveyId) return create(ContentPageView, { meeting, contentPage });
        // The address takes the id of the content page, not `surveyId`, which only tells that
        // there is a survey.
        await goToSurvey({ meetingId: meeting.id, contentId: contentPage.id }, { force: true });
        return null;
      },
    };
  }

  async #signOut() {
    const isSure = await notice.confirm({
      title: 'Sign out?',
      message: 'Are you sure you wish to sign out of this meeting?',
    });
    // Up to here nothing has changed, so whoever declines stays signed in and on the page.
    if (!isSure) return;
    // The meeting is left before the page, so the page closes only once `leaveMeeting` has been
    // called.
    leaveMeeting(this.getMeeting()!);
    await leavePage(this);
  }

  #download() {
    const { id } = this.getMeeting()!;
    // Both are null when no key is known for this meeting. The address then falls back to the
    // signed-in person's own, and to null without one; the key has no fallback. An administrator
    // of a public meeting without a kept key thus sends their own address and a null key.
    const { email, meetingKey } = meetingKeys.paramsFor(id);
    return meetingService.getScannedAttendees({
      id,
      email: email ?? user.contactInfo?.email ?? null,
      meetingKey,
    });
  }
}
