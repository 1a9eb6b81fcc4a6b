import { section } from '../../components/displays/labelled';
import { leavePage } from '../../components/navigation';
import { ActionPanel } from '../../components/panels/action-panel';
import { Tools, type Tool } from '../../components/tools/tools';
import { notice } from '../../data/request/notice';
import { user } from '../../data/session/current';
import { device } from '../../device/device';
import {
  bindings,
  type Component,
  Container,
  create,
  define,
  Display,
  element,
  html,
  named,
  nothing,
} from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { leaveMeeting } from '../access';
import { ContentPageView } from '../content/content-page';
import { meetingKeys } from '../keys';
import { goToAdmin, goToMeeting, goToSurvey } from '../links';
import { meetingService } from '../operations';
import type { ContentPage, Meeting, ScannerOption } from '../records/meeting';
import { scanBadge } from '../scanner/scan-badge';
import { daysOf } from './days';
import './meeting-page.css';

class MeetingHeader extends define(Display, {
  type: 'meetings_display_meeting_header',
  settings: { meeting: null as Meeting | null },
}) {
  override template() {
    const meeting = this.getMeeting()!;
    const { eventIcon, description, location } = meeting;
    const hide = ({ target }: Event) => void ((target as HTMLElement).hidden = true);
    return html`<div class="section event-about">
        ${eventIcon ? html`<img class="event" src=${eventIcon} alt="" @error=${hide} />` : nothing}
        <p>${description}</p>
      </div>
      ${section('Location', html`<p>${location}</p>`)}${section('Duration', html`<p>${daysOf(meeting)}</p>`)}`;
  }
}

const heading = () => html`<h3 class="heading">More Information</h3>`;
class MoreInformation extends define(Display, { type: 'meetings_more_information' }) {
  override template() {
    return heading();
  }
}

/** What the person can do in the meeting that they have opened. */
export class MeetingPage extends define(Container, {
  type: 'meetings_page_meeting',
  settings: {
    scrollable: true,
    meeting: null as Meeting | null,
    beside: named<Component>('meetings_view'),
  },
  eConfig: {
    meetingHeaderDisplay: element(MeetingHeader),
    contentPageLabel: element(MoreInformation),
    contentPageActions: element(Tools),
    scannerOptionActions: element(Container),
    actionPanel: element(ActionPanel, { title: 'Actions' }),
  },
}) {
  static bindings = bindings<MeetingPage>({
    title: (me) => me.getMeeting()!.title,
    route: (me) => goToMeeting.hash({ meetingId: me.getMeeting()!.id }),
    meetingHeaderDisplay: { meeting: (me) => me.getMeeting() },
    contentPageLabel: (me) => me.getMeeting()!.contentPages.length > 0,
    contentPageActions: {
      when: (me) => me.getMeeting()!.contentPages.length > 0,
      subject: (me) => me.getMeeting(),
      tools: (me) => me.getMeeting()!.contentPages.map((each) => me.#toolFor(each)),
    },
    scannerOptionActions: (me) => me.getMeeting()!.scannerOptions.length > 0,
    actionPanel: {
      when: (me) => me.getMeeting()!.privateFlag || me.getMeeting()!.isAdmin,
      actions: (me) => [
        {
          text: 'Sign Out of Meeting',
          icon: 'sign-out-alt',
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

  #toolFor(contentPage: ContentPage): Tool<Meeting> {
    return {
      text: contentPage.name,
      async page(meeting) {
        if (!contentPage.surveyId) return create(ContentPageView, { meeting, contentPage });
        await goToSurvey({ meetingId: meeting.id, contentId: contentPage.id }, { force: true });
        return null;
      },
    };
  }

  updateScannerOptionActions(container: Container | null) {
    container?.el.classList.add('form');
    if (!container) return;
    this.follow(
      () => this.getMeeting()!.scannerOptions,
      (options) => {
        if (container.isEnded) return;
        for (const each of container.innerItems) each.end();
        for (const option of options) this.#addScan(container, option);
      },
    );
  }

  #addScan(container: Container, option: ScannerOption) {
    container.add(Button, {
      text: `Scan ${option.name} QR Code`,
      icon: 'barcode',
      kind: 'leads',
      disabled: !device.isNative,
      handler: () => scanBadge(this.getMeeting()!, option),
    });
  }

  async #signOut() {
    const isSure = await notice.confirm({
      title: 'Sign out?',
      message: 'Are you sure you wish to sign out of this meeting?',
    });
    if (!isSure) return;
    leaveMeeting(this.getMeeting()!);
    await leavePage(this);
  }

  #download() {
    const { id } = this.getMeeting()!;
    const { email, meetingKey } = meetingKeys.paramsFor(id);
    return meetingService.getScannedAttendees({
      id,
      email: email ?? user.contactInfo?.email ?? null,
      meetingKey,
    });
  }
}
