/*
 * Shows a saved rule with its sections, from where people save it, share it or begin another one
 * like it. RuleView hands the edited rule to the page, whose bindings pass it on to the sections.
 * Saving, alone or before sharing, takes in what others have saved, sends the whole configuration
 * and commits the rule once the server has accepted it. A rule whose type is outdated is neither
 * shared nor copied.
 */
import { answered } from '../../components/answered';
import { FormFooter } from '../../components/fields';
import { MasterNavContainer } from '../../components/navigation';
import { ActionPanel } from '../../components/panels/action-panel';
import { Sections } from '../../components/sections';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import { checkValidation } from '../../components/validation';
import { trackEvent } from '../../foundation/analytics';
import { bindings, Container, create, define, element, validation } from '../../foundation/component';
import { goToCreateRule, goToRule } from '../links';
import { alertService } from '../operations';
import type { EditedRule } from './edited-rule';
import { catchUpRule, isOutdated, refuseOutdated } from './load-rule';
import { configurationOf, problemsOf } from './rule';
import './rule-page.css';
import { sections } from './sections/sections';
import { ShareRule } from './share-rule';

/** A saved rule; what is changed in its sections goes to the server with "Save". */
class RulePage extends define(Container, {
  type: 'alerts_page_configuration',
  settings: {
    subTitle: 'Alert Maintenance',
    scrollable: true,
    rule: null as EditedRule | null,
  },
  eConfig: {
    sections: element(Sections, {
      cls: 'rule-sections',
      sections: Object.values(sections),
      titleOf: ({ NAME }: EditedRule) => NAME,
    }),
    footer: element(FormFooter, { btnCancel: null }),
    actionPanel: element(ActionPanel, { title: 'Alert Actions' }),
  },
}) {
  static css = 'paper';
  static bindings = bindings<RulePage>({
    title: (me) => me.rule.NAME,
    route: (me) => goToRule.hash({ id: me.id }),
    trackViewConfig: (me) => ({ category: 'Alert/Configuration/Edit', linker: [me.id] }),
    sections: { record: (me) => me.rule },
    footer: {
      // The footer needs a rule that the person may edit, and waits while a section is being
      // edited.
      when: (me) => me.rule.IS_EDITABLE && !me.getSections()?.edited,
      btnSave: (me) => ({ handler: () => me.#save() }),
    },
    actionPanel: {
      actions: (me) => [
        { text: 'Share Alert', icon: 'users', handler: () => me.#share() },
        { text: 'Create New From', icon: 'copy', handler: () => me.#copy() },
      ],
    },
  });

  get rule() {
    // The setting begins as null, and reading NAME or ID of that would throw: a rule has to be set
    // before the bindings and methods use it.
    return this.getRule()!;
  }
  get id() {
    return String(this.rule.ID);
  }

  /**
   * Looks at the rule when it is called, so saving and sharing both judge what is entered by then.
   */
  readonly #check = { validate: () => validation([], problemsOf(this.rule)) };

  async #update() {
    const { rule } = this;
    // Must come before configurationOf: the whole rule is sent, and without this step older values
    // would overwrite what a colleague has saved since.
    await catchUpRule(rule);
    const outcome = await alertService.updateRule({ ID: rule.ID, CONFIGURATION: configurationOf(rule) });
    // Here it isn't clear whether the server has saved the rule, so the rule is told, and without
    // success it isn't committed either.
    if (outcome.fate === 'unknown') rule.noteUnheard();
    if (outcome.success) {
      // Whoever saves a rule that was shared with them takes it over.
      rule.set({ STATUS_CD: '' });
      // After the set, so that the emptied STATUS_CD is committed too and isn't left behind as a
      // change.
      rule.commit();
    }
    return outcome;
  }

  #save() {
    return submit({
      check: this.#check,
      confirm: { title: 'Save', message: 'Are you sure you want to save the configuration?' },
      send: () => this.#update(),
      saved: () => trackEvent('Alert/Configuration/Edit/Complete', [this.id]),
      done: 'The configuration was successfully saved.',
      leave: this.up(MasterNavContainer) ?? this,
    });
  }

  /** What is shared is what the server has. */
  async #share() {
    const { rule } = this;
    if (!checkValidation(this.#check.validate())) return;
    const message =
      'There are unsaved changes to this configuration. Would you like to save the configuration before you share it?';
    // False where nothing has changed and where the person declines: sharing then goes on with
    // what the server already has.
    const isSavedFirst =
      rule.isDirty && (await answered(notice.confirm({ title: 'Unsaved Changes', message })));
    // Whoever wanted the changes saved shares nothing if that fails. The check has run above and
    // the question has been answered, so submit gets neither.
    if (isSavedFirst && !(await submit({ send: () => this.#update() }))) return;
    // The page may have ended while it waited for an answer or for the server; then no dialog
    // opens.
    if (isOutdated(rule)) void refuseOutdated('shared');
    else if (!this.isEnded) create(ShareRule, { ruleId: rule.ID! }).show();
  }

  #copy() {
    if (isOutdated(this.rule)) return refuseOutdated('copied');
    return goToCreateRule({ type: 'simple', id: this.id }, { force: true });
  }
}

/** A rule beside the forms of its sections. */
export class RuleView extends define(MasterNavContainer, {
  type: 'alert_rule_view',
  settings: { rule: null as EditedRule | null },
  eConfig: { titlebar: null, master: element(RulePage) },
}) {
  static bindings = bindings<RuleView>({ master: { rule: (me) => me.getRule() } });

  /** What is typed beside the rule belongs to it once that is done: nobody shares it without. */
  protected override get isMasterActing() {
    return !this.activeItem;
  }
}
