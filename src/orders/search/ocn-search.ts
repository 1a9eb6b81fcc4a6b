/*
 * Takes the kind of number and the number itself, and leads to the transaction or to the parcel's
 * tracking page. `ocnSearchType` is the state that the parts share: the select reads and sets it,
 * and the placeholder and the instructions follow it through the bindings. A submitted text goes
 * to `search`, which passes all but tracking numbers to `queryFor` and shows either its complaint
 * or the lines that it asks for.
 */
import { device } from '../../device/device';
import { bindings, Bound, Container, define, Display, element, html } from '../../foundation/component';
import { alert } from '../../foundation/controls';
import { parcelTracking } from '../../foundation/settings';
import { SearchBox, Select } from '../../components/fields';
import { user } from '../../data/session/current';
import { goToLines } from '../links';
import './ocn-search.css';
import { queryFor, type SearchedBy } from './typed-number';

/** What people read for each number that they can look for. `{loc}` is for those who don't work for a branch. */
const types = {
  OCN: {
    text: 'OCN',
    placeholder: '{loc}Order Control Number',
    help: 'To view an order, enter the {loc}Order Control Number.',
  },
  SHIPPER: {
    text: 'Shipper',
    placeholder: 'Shipper Control No.',
    help: 'To view a Shipper, enter the {loc}Shipper Control Number.',
  },
  TORVEK_PO: {
    text: 'Torvek PO#',
    placeholder: 'Torvek PO#',
    help: 'To view an order, enter the {loc}PO Number.',
  },
  TRACKING: {
    text: 'Tracking',
    placeholder: 'Tracking',
    help: 'To track an order, enter the 16 digit Tracking Number with the prefex "1Z".',
  },
} as const satisfies Record<SearchedBy | 'TRACKING', object>;
type Type = keyof typeof types;

/**
 * The name brings its own joint and space: with `TQ Loc and ` people read "the TQ Loc and Order
 * Control Number", and a branch reads "the Order Control Number". Only the first `{loc}` is
 * replaced, so a text may hold no more than one.
 */
const withLocation = (text: string, name: string) => text.replace('{loc}', user.isBranch ? '' : name);

class Instructions extends define(Display, {
  type: 'ocn_search_instructions',
  settings: { searchType: 'OCN' as Type },
}) {
  override template() {
    const type = this.getSearchType();
    // Without a branch of their own people must type the location first: `AL99`, then the six
    // characters `123456`.
    const example = user.isBranch ? '123456' : 'AL99123456';
    return html`${withLocation(types[type].help, 'TQ Loc and ')}<br />Example:
      <span class="code">${type === 'TRACKING' ? '1Z9999999999999999' : example}</span>`;
  }
}

/** Staff find a transaction by its number, and a parcel by the carrier's. */
export class OcnSearch extends define(Container, {
  type: 'ocn_search',
  settings: { ocnSearchType: 'OCN' as Type },
  eConfig: {
    selType: element(Select, {
      label: 'OCN Search Type',
      placeholder: 'Select Search Type',
      options: Object.entries(types).map(([value, { text }]) => ({ text, value })),
    }),
    searchBox: element(SearchBox, { btnBarcode: null, collapsible: false }),
    instructions: element(Instructions),
  },
}) {
  static css = 'form paper';
  static bindings = bindings<OcnSearch>({
    selType: {
      value: new Bound<unknown, OcnSearch>(
        (me) => me.getOcnSearchType(),
        (type, me) => me.setOcnSearchType(type as Type),
      ),
    },
    searchBox: {
      placeholder: (me) => withLocation(types[me.getOcnSearchType()].placeholder, 'TQ Loc + '),
      handler: (me) => (text) => me.search(text),
    },
    instructions: { searchType: (me) => me.getOcnSearchType() },
  });

  /**
   * A number typed for one kind would be cut up wrongly as another, so a change of kind empties
   * the box, if there is one yet.
   */
  updateOcnSearchType() {
    this.getSearchBox()?.setValue('');
  }

  search(text: string): unknown {
    const by = this.getOcnSearchType();
    // Tracking numbers leave here because `queryFor` has no case for them. The text is encoded so
    // that a space or `&` in it stays part of the number.
    if (by === 'TRACKING')
      return device.browser.open(`${parcelTracking}?tracknum=${encodeURIComponent(text)}`);
    // The branch stands in for a location that wasn't typed. With null, as for people outside a
    // branch, `123456` alone is refused because it doesn't say whose number it is.
    const query = queryFor(by, text, user.isBranch ? (user.currentRollup?.id ?? null) : null);
    // A text is the reason why nothing can be looked for; a query is an object.
    if (typeof query === 'string') return alert({ title: 'Notice', message: query });
    return goToLines(query, { force: true });
  }
}
