/*
 * Shows one content page of a meeting, with its markup passed through `safeHtml` before it is
 * rendered. The title comes from the meeting, the subtitle and body from the content page, and the
 * address needs the ids of both, so both must be set when the view is created. Once ready, it
 * registers a renewal that loads the content page again and puts the result in the setting that
 * the bindings read.
 */
import { renewWhenOld } from '../../components/renew-when-changed';
import type { ServiceOptions } from '../../data/request/service';
import { bindings, define, Display, element, html } from '../../foundation/component';
import { safeHtml } from '../../foundation/safe-html';
import { loadContentPage } from '../access';
import { goToContent } from '../links';
import { PageOfMeeting } from '../page/page-of-meeting';
import type { ContentPage } from '../records/meeting';
import './content-page.css';

class Written extends define(Display, { type: 'meeting_content' }) {
  static css = 'section';
  override template(markup: string) {
    return html`${safeHtml(markup)}`;
  }
}

/** A page that the organiser has written. */
export class ContentPageView extends define(PageOfMeeting, {
  type: 'meetings_page_content_page',
  settings: { contentPage: null as ContentPage | null },
  eConfig: { written: element(Written) },
}) {
  static css = 'paper';
  static bindings = bindings<ContentPageView>({
    title: (me) => me.getMeeting()!.title,
    subTitle: (me) => me.getContentPage()!.name,
    route: (me) => goToContent.hash({ meetingId: me.getMeeting()!.id, contentId: me.getContentPage()!.id }),
    written: { data: (me) => me.getContentPage()!.content },
  });

  protected override ready() {
    super.ready();
    renewWhenOld(
      this,
      () => null,
      (told) => this.#renew(told),
    );
  }

  async #renew(told: ServiceOptions) {
    const written = await loadContentPage(this.getMeeting()!.id, this.getContentPage()!.id, told);
    // An empty result keeps the page that is showing: the bindings read `getContentPage()!` and
    // would throw on null.
    if (written) this.setContentPage(written);
  }
}
