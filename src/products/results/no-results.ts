/*
 * Tells a person that nothing was found and offers ways on. NoResults takes one search term and
 * hands it to the message and to both sets of contributed parts, so that they all speak of the
 * same search. The last hint is there only for people who are not ULDA users.
 */
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { Parts } from '../../components/contributions';
import { user } from '../../data/session/current';
import { catalogue } from '../contributions';
import './no-results.css';

class EmptyMessage extends define(Display, {
  type: 'products_display_no_results',
  settings: { searchTerm: '' },
}) {
  protected override ready() {
    super.ready();
    this.el.role = 'status';
  }

  /**
   * Without a term, as when somebody browsed by category, there is no spelling to check, so the
   * text speaks of the catalogue instead.
   */
  override template() {
    return this.getSearchTerm()
      ? html`We didn't recognize your search. Please check<br />your spelling or try another keyword.`
      : html`We couldn't find this in our catalogue.<br />Please try a keyword.`;
  }
}

class TroubleMessage extends define(Display, { type: 'products_display_trouble' }) {
  override template() {
    return html`<em>Still having trouble?<br />Select locations at the top<br />to find a local branch.</em>`;
  }
}

/** Nothing was found, and what else a person can do. */
export class NoResults extends define(Container, {
  type: 'products_widget_no_results',
  settings: { layout: 'column' as const, scrollable: true, searchTerm: '' },
  eConfig: {
    disEmptyMsg: element(EmptyMessage, { cls: 'empty' }),
    parts: element(Parts, { of: catalogue.noResults }),
    disTroubleMsg: element(TroubleMessage, { cls: 'empty' }),
    footer: element(Container, { docked: 'bottom' }),
    footerParts: element(Parts, { of: catalogue.noResultsFooter }),
  },
  eLayout: ['disEmptyMsg', 'parts', 'disTroubleMsg', { name: 'footer', children: ['footerParts'] }],
}) {
  static css = 'paper';
  /**
   * The term is read through the getter in each binding and not copied once, since the same widget
   * may be given another search later.
   */
  static bindings = bindings<NoResults>({
    disEmptyMsg: { searchTerm: (me) => me.getSearchTerm() },
    parts: { given: (me) => ({ searchTerm: me.getSearchTerm() }) },
    disTroubleMsg: { when: () => !user.isUldaUser },
    footerParts: { given: (me) => ({ searchTerm: me.getSearchTerm() }) },
  });
}
