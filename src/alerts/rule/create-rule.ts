import { Wizard, WizardStep } from '../../components/navigation';
import { type Section, Sections, SectionStep, step } from '../../components/sections';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import { checkValidation } from '../../components/validation';
import { trackEvent } from '../../foundation/analytics';
import { bindings, type Component, define, element, validation } from '../../foundation/component';
import type { EditedRule } from './edited-rule';
import { missingCriteria, problemsOf, showCriteria, unanswered } from './rule';
import './rule-page.css';
import { saveNewRule } from './save-new-rule';
import { sections } from './sections/sections';

class ReviewStep extends define(WizardStep, {
  type: 'alerts_page_config_review',
  settings: {
    title: 'Review',
    trackViewConfig: { category: 'Alert/Configuration/Edit' },
  },
  eConfig: { sections: element(Sections, { cls: 'rule-sections' }), btnContinue: { text: 'Save' } },
}) {
  static css = 'paper';
}

const part = (section: Section, title: string, button = 'Continue') =>
  element(SectionStep, { ...step(section, button), title });
const record = (me: CreateAnyRule) => me.getRule();

/** A new rule, with everything that can be said of one. */
export class CreateAnyRule extends define(Wizard, {
  type: 'alerts_wizard_config_create',
  settings: {
    title: 'Alert Maintenance',
    subTitle: 'Create New Alert',
    returnsFromEdit: true,
    rule: null as EditedRule | null,
  },
  eConfig: {
    information: part(sections.information, 'Alert Info'),
    displayFields: part(sections.displayFields, 'Display Fields', 'Done'),
    criteria: part(sections.criteria, 'Alert Criteria'),
    options: part(sections.options, 'Alert Options'),
    schedule: part(sections.schedule, 'Schedule'),
    assignees: part(sections.assignees, 'Alert Assignees'),
    review: element(ReviewStep),
  },
}) {
  static bindings = bindings<CreateAnyRule>({
    information: { record },
    displayFields: { record },
    criteria: { record },
    options: { record },
    schedule: { record },
    assignees: { record },
    review: {
      sections: (me) => ({
        record: me.getRule(),
        sections: me.steps.map(([section]) => section),
        edit: (section: Section) => me.editStep(me.steps.find(([each]) => each === section)![1]!),
      }),
    },
  });

  /** The steps that it has, by what they ask for. */
  get steps(): readonly (readonly [Section, Component | null])[] {
    const all: readonly (readonly [Section, Component | null])[] = [
      [sections.information, this.getInformation()],
      [sections.displayFields, this.getDisplayFields()],
      [sections.criteria, this.getCriteria()],
      [sections.options, this.getOptions()],
      [sections.schedule, this.getSchedule()],
      [sections.assignees, this.getAssignees()],
    ];
    return all.filter(([, step]) => step);
  }

  protected override ready() {
    super.ready();
    // Another type asks for everything that follows anew.
    this.follow(
      () => this.getRule()?.type?.ID,
      () => this.leadOn(),
    );
  }

  protected override async finish() {
    // Nobody has looked at a step that was changed once more and left with "Back".
    if (!(await this.holdsStill())) return;
    const rule = this.getRule()!;
    const problems = problemsOf(rule);
    const found = problems.length
      ? validation([], problems)
      : validation(unanswered(rule), missingCriteria(rule));
    if (!checkValidation(found)) return;
    if (!(await submit({ send: () => saveNewRule(rule) }))) return;
    trackEvent('Alert/Configuration/Create/Complete', [rule.type?.ID]);
    void notice.alert({ title: 'Success', message: 'The configuration was successfully saved.' });
    await this.closeWizard();
  }
}

/** The same without the steps that most rules do without: its alerts show what it tests. */
export class CreateRule extends define(CreateAnyRule, {
  type: 'alerts_wizard_config_create_simple',
  eConfig: { displayFields: null, schedule: null },
}) {
  /** Only at the end it is known what it tests: whoever goes back to the review has changed that, too. */
  protected override finish() {
    const rule = this.getRule()!;
    rule.set(showCriteria(rule.asRule()));
    return super.finish();
  }
}
