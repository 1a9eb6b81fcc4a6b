/*
 * Lets a user set a rule's name, category, type and required criteria, and shows the same facts
 * read-only in a display. All inputs read and write one EditedRule. The category merely narrows
 * the types on offer, while choosing a type loads its description first and then changes the rule,
 * which in turn makes the required criteria build their inputs anew. The form's awaited setting
 * joins these steps: it holds the type's ID while the description loads, and null otherwise.
 */
import { facts } from '../../../components/displays/labelled';
import { type Input, inputsOf, PlainText, Select } from '../../../components/fields';
import type { Section } from '../../../components/sections';
import { Store } from '../../../data/store';
import {
  bindings,
  bound,
  Bound,
  create,
  define,
  Display,
  element,
  html,
  type Kind,
  nothing,
} from '../../../foundation/component';
import { AlertCategory, AlertType, AlertTypes, Categories } from '../../records/types';
import { valueInput } from '../criteria/value-list';
import { comparedText } from '../criterion-input';
import { EditedRule } from '../edited-rule';
import { loadType } from '../load-rule';
import { choose, isOffered, withRequired } from '../rule';

const rule = inputsOf(EditedRule);

/** What every rule of a type has to test, such as the location. */
class RequiredCriteria extends define(rule.Form, { type: 'alerts_form_type_info' }) {
  static bindings = bindings<RequiredCriteria>({
    title: (me) => (me.getValue().REQUIRED_CONDITIONS.length ? 'Location' : ''),
  });

  protected override ready() {
    super.ready();
    // Follows the record and its type, not the criteria's values, since the inputs depend on which
    // criteria the type brings.
    this.follow(
      () => [this.getValue(), this.getValue().type] as const,
      ([edited]) => this.#build(edited),
    );
  }

  #build(edited: EditedRule) {
    // The inputs of the previous type have to go first, or they would stand beside the new ones.
    for (const each of this.inputs) each.end();
    edited.REQUIRED_CONDITIONS.forEach((criterion, at) => {
      // Reads by position from the record each time, because every edit puts a new array there;
      // the optional access covers a list that has become shorter.
      const value = bound(
        () => edited.REQUIRED_CONDITIONS[at]?.VALUE,
        (VALUE) => {
          // Copies the array with one criterion replaced, so the array that the record holds is
          // not changed in place. With three criteria and at = 1, the first and third are carried
          // over as they are.
          const all = edited.REQUIRED_CONDITIONS.with(at, { ...criterion, VALUE });
          edited.set(withRequired(edited.asRule(), all));
        },
      );
      const input = valueInput(criterion, value);
      if (input) this.insert(create(input.kind as Kind<Input>, input.given, this));
    });
  }
}

const named = { displayField: 'NAME', valueField: 'ID', required: true } as const;
/**
 * A null ID marks a rule that has not been saved; this decides whether category and type can still
 * be changed.
 */
const isSaved = (me: InformationForm) => me.getValue().ID !== null;

/** What a rule is called, and what it is about: that stays once it is saved. */
class InformationForm extends define(rule.Form, {
  type: 'alerts_page_config_information',
  settings: {
    /** Whose types are offered; null: all. */
    category: null as number | null,
    /** The type whose description is still to come. */
    awaited: null as number | null,
  },
  eConfig: {
    txtName: rule(PlainText, 'NAME', { placeholder: 'Name', required: true }),
    selCategory: element(Select, { placeholder: 'Category', errorName: 'Category', ...named }),
    selType: element(Select, { placeholder: 'Type', errorName: 'Type', ...named }),
    criteria: element(RequiredCriteria),
  },
}) {
  static bindings = bindings<InformationForm>({
    readOnly: (me) => !me.getValue().IS_EDITABLE,
    selCategory: {
      readOnly: isSaved,
      // A saved rule gets a store with one record made from its own type, enough for the locked
      // select to show a name. A new rule gets the full list of categories.
      store: (me) => {
        const { CATEGORY_CD, CATEGORY_DESC } = me.#fixed ?? {};
        const data = [{ ID: CATEGORY_CD, NAME: CATEGORY_DESC }];
        return isSaved(me) ? new Store({ model: AlertCategory, data }) : new Categories();
      },
      value: new Bound<unknown, InformationForm>(
        (me) => me.getCategory() ?? me.getValue().type?.CATEGORY_CD ?? 1,
        (id, me) => me.setCategory(id as number | null),
      ),
    },
    selType: {
      readOnly: isSaved,
      // As with the category, but the type's DESCRIPTION has to be passed as NAME, the field that
      // the select displays.
      store: (me) => {
        const { ID, DESCRIPTION } = me.#fixed ?? {};
        return isSaved(me)
          ? new Store({ model: AlertType, data: [{ ID, NAME: DESCRIPTION }] })
          : new AlertTypes();
      },
      value: new Bound<unknown, InformationForm>(
        (me) => me.getAwaited() ?? me.getValue().type?.ID,
        (id, me) => void me.#choose(id as number | null),
      ),
    },
    // What is typed into those of the type before would be lost.
    criteria: { when: (me) => me.getAwaited() === null },
  });

  /** The type of a saved rule, which may not be offered any more. */
  get #fixed() {
    return isSaved(this) ? this.getValue().type : null;
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getSelType()!.list, this.getCategory(), this.getValue().type?.ID] as const,
      ([types, category, chosen]) => {
        // The chosen one stays in sight.
        const filterFn = ({ ID, CATEGORY_CD }: AlertType) => CATEGORY_CD === category || ID === chosen;
        // With no category picked the filters are emptied, so all types of the list are offered.
        types?.setFilters(category === null ? [] : [{ property: 'CATEGORY_CD', filterFn }]);
      },
    );
  }

  /** A type counts once its description is there. */
  async #choose(id: number | null) {
    // Clearing the select changes nothing: the rule keeps the type it has.
    if (id === null) return;
    // Set before the wait, so that the select shows the new choice at once and the criteria of the
    // old type disappear meanwhile.
    this.setAwaited(id);
    const type = await loadType(id);
    // Only the latest choice may count. If type 5 is picked and then 8 before 5 has loaded,
    // awaited is 8, so the answer for 5 is dropped and that for 8 is applied.
    if (this.isEnded || this.getAwaited() !== id) return;
    const edited = this.getValue();
    // Without a loaded type the rule stays as it was, and resetting awaited lets the select fall
    // back to the rule's present type.
    if (type) edited.set(choose(edited.asRule(), type));
    this.setAwaited(null);
  }
}

const offer =
  'This alert configuration was shared with you. If you would like to use this alert configuration, click save.';

class Information extends define(Display, { type: 'alerts_display_information' }) {
  override template(edited: EditedRule | null) {
    if (!edited) return nothing;
    const { NAME, type, REQUIRED_CONDITIONS } = edited;
    return html`${isOffered(edited) ? html`<p class="notice">${offer}</p>` : nothing}${facts([
      ['Name', NAME],
      ['Category', type?.CATEGORY_DESC],
      ['Type', type?.DESCRIPTION],
      ...REQUIRED_CONDITIONS.map((each) => [each.NAME ?? '', comparedText(each)] as const),
    ])}`;
  }
}

export const informationSection: Section<EditedRule> = {
  title: 'Alert Information',
  subTitle: 'Information',
  form: element(InformationForm),
  display: element(Information),
};
