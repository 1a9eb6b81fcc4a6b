import { html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import type { Action } from '../actions';
import './bookmarks.css';

/** What lies behind a row that can be bookmarked; `toggle` takes a bookmark away as well. */
export const bookmarking = <Row>(
  isBookmarked: (row: Row) => boolean,
  toggle: (row: Row) => unknown,
): readonly Action<Row>[] => [
  {
    text: 'Bookmark',
    icon: 'bookmark-outline',
    when: (row) => !isBookmarked(row),
    handler: toggle,
  },
  { text: 'Remove\nBookmark', icon: 'bookmark', when: isBookmarked, handler: toggle },
];

/** How the row shows it. */
export const bookmarkMark = (isBookmarked: boolean) =>
  isBookmarked
    ? html`<span class="amount bookmarked" role="img" aria-label="Bookmarked">${icon('bookmark')}</span>`
    : nothing;
