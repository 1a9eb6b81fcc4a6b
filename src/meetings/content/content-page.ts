import {
  bindings,
  type Component,
  Container,
  define,
  Display,
  element,
  html,
  named,
} from '../../foundation/component';
import { safeHtml } from '../../foundation/safe-html';
import { goToContent } from '../links';
import type { ContentPage, Meeting } from '../records/meeting';
import './content-page.css';

class Written extends define(Display, { type: 'meeting_content' }) {
  static css = 'section';
  override template(markup: string) {
    return html`${safeHtml(markup)}`;
  }
}

/** A page that the organiser has written. */
export class ContentPageView extends define(Container, {
  type: 'meetings_page_content_page',
  settings: {
    scrollable: true,
    meeting: null as Meeting | null,
    contentPage: null as ContentPage | null,
    beside: named<Component>('meetings_view'),
  },
  eConfig: { written: element(Written) },
}) {
  static css = 'paper';
  static bindings = bindings<ContentPageView>({
    title: (me) => me.getMeeting()!.title,
    subTitle: (me) => me.getContentPage()!.name,
    route: (me) => goToContent.hash({ meetingId: me.getMeeting()!.id, contentId: me.getContentPage()!.id }),
    written: { data: (me) => me.getContentPage()!.content },
  });
}
