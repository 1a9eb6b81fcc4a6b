/*
 * Draws the pages on which a person settles conflicts between a site and the server: one for all
 * conflicts at once and one for a single field. The pages change no record themselves; a tap calls
 * a function from their settings, with the chosen side where a value is picked, and the owner of
 * the page does the rest. The displays inside turn record numbers and field names into the site's
 * names and words before showing them.
 */
import { typed } from '../../components/displays/contact';
import { boxes } from '../../components/displays/labelled';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { formatCount } from '../../foundation/number';
import { wordForField } from '../choices';
import { kindOf, kinds, wordFor, type KindName } from '../kinds';
import { nameOf } from '../place';
import type { PlantSite } from '../plant-site';
import type { Conflict } from '../records/conflict';
import type { PlantRecord } from '../records/fields';
import { Notebook } from '../records/notebook';

/** Whose value counts. */
export type Side = 'SERVER_VALUE' | 'CLIENT_VALUE';

const pageSettings = { title: 'Conflict Resolution', showAction: true, scrollable: true };

class Summary extends define(Display, {
  type: 'qel_display_bulk_conflict_summary',
  settings: { site: null as PlantSite | null },
}) {
  override template() {
    const site = this.getSite()!;
    return html`<dl class="asked">
      ${boxes([
        ['Site', site.site.FULL_DISPLAY],
        ['Unresolved Conflicts', formatCount(site.openConflicts.length)],
      ])}
    </dl>`;
  }
}

/** Settles all open conflicts of a site the same way, or leads to the first one. */
export class AllConflicts extends define(Container, {
  type: 'qel_page_bulk_conflicts',
  settings: {
    ...pageSettings,
    site: null as PlantSite | null,
    settle: null as ((side: Side) => unknown) | null,
    begin: null as (() => unknown) | null,
  },
  eConfig: {
    summary: element(Summary),
    footer: element(Footer, { cls: 'ways' }),
    btnManual: element(Button, { text: 'Resolve Conflicts Individually' }),
    btnServer: element(Button, { text: 'Use All Server Changes', kind: 'steel' }),
    btnLocal: element(Button, { text: 'Use All Local Changes', kind: 'steel' }),
  },
  eLayout: ['summary', { name: 'footer', children: ['btnManual', 'btnServer', 'btnLocal'] }],
}) {
  static css = 'paper';
  /**
   * The functions are looked up at the tap, not when the page is built, so they may be set later
   * but must be there by then.
   */
  static bindings = bindings<AllConflicts>({
    summary: { site: (me) => me.getSite() },
    btnManual: { handler: (me) => () => me.getBegin()!() },
    btnServer: { handler: (me) => () => me.getSettle()!('SERVER_VALUE') },
    btnLocal: { handler: (me) => () => me.getSettle()!('CLIENT_VALUE') },
  });
}

/** The kind of record whose number stands in a field. */
function kindIn(record: PlantRecord | null, field: string) {
  // An entry is either a kind or a function that picks one from the record, for fields whose
  // meaning depends on it. Without a record or an entry there is no kind, and the value is shown
  // as stored.
  const kind = record && kinds[kindOf(record)].names?.[field];
  return typeof kind === 'function' ? kind(record) : kind;
}

/** Values stand as they are stored; a record's number says nothing, its name does. */
function textOf(site: PlantSite, kind: KindName | null | undefined, value: unknown): string {
  // Null and undefined become an empty text. A department number 4 turns into the name of that
  // department; a number the site has no record of stays as it is.
  const text = String((value as string | null) ?? '');
  const named = kind && site.find(kind, text);
  return named ? nameOf(named) : text;
}

class Question extends define(Display, {
  type: 'qel_display_conflict_summary',
  settings: { site: null as PlantSite | null, conflict: null as Conflict | null },
}) {
  static css = 'conflict';

  override template() {
    const [site, conflict] = [this.getSite()!, this.getConflict()!];
    const { FIELD_DISPLAY, FIELD_NAME } = conflict;
    const record = site.recordOf(conflict);
    const kind = record && kindOf(record);
    // A notebook is known by the record to which it belongs.
    const owner = record && site.ownerOf(record);
    // For an attribute of asset 6 the owner differs from what is named here, so the asset gets a
    // box of its own. For a notebook both are the same, and one box is enough.
    const named = record instanceof Notebook ? owner : record;
    // Many assets have the same attribute, and many machines the same part.
    const isPart = owner && owner !== named;
    // A field that holds another record's number is labelled with the word for that kind, so
    // DEPARTMENT_ID reads Area where the site calls departments that.
    const other = kindIn(record, FIELD_NAME);
    const text = (value: unknown) => typed(textOf(site, other, value));
    // The word for the other kind comes first, then the word for the field. The name stored with
    // the conflict is the last resort, also when the record isn't found.
    const word = other ? wordFor(site.site, other) : kind && wordForField(site, kind, FIELD_NAME);
    return html`<dl class="asked">
        ${boxes([
          isPart ? [wordFor(site.site, kindOf(owner)), nameOf(owner)] : ['', null],
          kind ? [wordFor(site.site, kind), named?.get('FULL_DISPLAY') as string] : ['', null],
          ['Conflicted Field', word ?? FIELD_DISPLAY],
        ])}
      </dl>
      <dl class="versus">
        ${boxes([
          ['Original Value', text(conflict.ORIGINAL_VALUE)],
          ['From Server', text(conflict.SERVER_VALUE)],
          ['From Local', text(conflict.CLIENT_VALUE)],
        ])}
      </dl>`;
  }
}

/** Asks which value of one field is right. */
export class SingleConflict extends define(Container, {
  type: 'qel_page_single_conflict',
  settings: {
    ...pageSettings,
    site: null as PlantSite | null,
    conflict: null as Conflict | null,
    settle: null as ((side: Side) => unknown) | null,
  },
  eConfig: {
    question: element(Question),
    footer: element(Footer),
    btnServer: element(Button, { text: 'Use Server Value', kind: 'steel' }),
    btnLocal: element(Button, { text: 'Use Local Value', kind: 'steel' }),
  },
  eLayout: ['question', { name: 'footer', children: ['btnServer', 'btnLocal'] }],
}) {
  static css = 'paper';
  /**
   * Only the side is passed on; which conflict it settles is up to whoever supplied the function.
   */
  static bindings = bindings<SingleConflict>({
    question: { site: (me) => me.getSite(), conflict: (me) => me.getConflict() },
    btnServer: { handler: (me) => () => me.getSettle()!('SERVER_VALUE') },
    btnLocal: { handler: (me) => () => me.getSettle()!('CLIENT_VALUE') },
  });
}
