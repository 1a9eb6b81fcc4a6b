/*
 * Shows one announcement as a page, with its title as a heading and its text below, both passed
 * through safeHtml because they hold markup. Without an announcement, or with a field undefined,
 * the empty defaults leave blanks.
 */
import { type Component, define, Display, html, named } from '../../foundation/component';
import { safeHtml } from '../../foundation/safe-html';
import './announcements.css';
import type { Announcement } from './announcements';

/** Title and text are marked up by whoever wrote them. */
export class AnnouncementDetail extends define(Display, {
  type: 'announcementdetail',
  settings: {
    title: 'Announcement Details',
    announcement: null as Announcement | null,
    beside: named<Component>('sales_view'),
  },
}) {
  static css = 'paper scroll';

  override template() {
    const { TITLE = '', BODY = '' } = this.getAnnouncement() ?? {};
    return html`<div class="announcement-text">
      <h2 class="name">${safeHtml(TITLE)}</h2>
      <div>${safeHtml(BODY)}</div>
    </div>`;
  }
}
