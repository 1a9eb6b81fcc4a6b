/*
 * Shows one opportunity and saves what is changed in it. The record is loaded once by the waiting
 * element, and from then on the sections, the tools and the footer work on the same object.
 * `#renew` brings in what others have changed, either the counts alone or, when somebody comes
 * back, the remaining fields as well. `#update` compares with the server before it sends, so that
 * a colleague's work isn't written over. The two can overlap, and `#saves` tells a renewal that a
 * save came in between.
 */
import { AttachmentsForm } from '../../components/attachments/attachments-form';
import { catchUp, isAnother, joinedTexts } from '../../components/catch-up';
import { Waiting } from '../../components/displays/waiting';
import { FormFooter } from '../../components/fields';
import { MasterNavContainer } from '../../components/navigation';
import { SectionPage, Sections } from '../../components/sections';
import { submit } from '../../components/submit';
import { Tools, type Tool } from '../../components/tools/tools';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { whenBack } from '../../components/when-back';
import { request } from '../../data/request/request';
import { unnoticed } from '../../data/session/silent';
import { trackEvent } from '../../foundation/analytics';
import {
  bindings,
  bound,
  type Component,
  Container,
  create,
  define,
  element,
  named,
  validation,
} from '../../foundation/component';
import { formatCount } from '../../foundation/number';
import { screen } from '../../foundation/screen';
import { mayWrite } from '../access';
import { goToLinkedOrders, goToOpportunity, goToTasks } from '../links';
import { opportunityDetail, projectTracking } from '../operations';
import { Opportunity } from '../records/opportunity';
import { customer, details, groups, header, manufacturers } from '../sections/sections';
import './opportunity-detail.css';
import { CreateTask } from '../tasks/create-task';
import { TaskDetail } from '../tasks/task-detail';

/** Activities are added beside it, and orders linked from their own pages. */
const counted = { shows: ['tasks', 'opportunities'] } as const;

/**
 * `mark` gives the count on a button and nothing until the opportunity is there. Tools with a
 * `route` have an address of their own; those with `page` open within this page and share its
 * unsaved record.
 */
const tools: readonly Tool<OpportunityDetail>[] = [
  {
    text: 'Open Orders',
    mark: ({ opportunity }) => opportunity && formatCount(opportunity.OCN_CNT),
    route: (page) => goToLinkedOrders.hash({ projectNo: page.getProjectNo() }),
  },
  {
    text: groups.title,
    mark: ({ opportunity }) => opportunity && formatCount(opportunity.ASSOCIATIONS_GRP.count),
    page: (page) => page.open(groups),
  },
  {
    text: manufacturers.title,
    mark: ({ opportunity }) => opportunity && formatCount(opportunity.ASSOCIATIONS_MFR.count),
    page: (page) => page.open(manufacturers),
  },
  {
    text: 'Activities',
    mark: ({ opportunity }) => opportunity && formatCount(opportunity.TASK_CNT),
    route: (page) => goToTasks.hash({ projectNo: page.getProjectNo() }),
  },
  {
    text: 'Attachments',
    mark: ({ opportunity }) => opportunity && formatCount(opportunity.ATTACH_CNT),
    page: (page) => page.attachments(),
  },
];

/** One opportunity; what is changed in its sections and lists goes to the server with "Save". */
export class OpportunityDetail extends define(Container, {
  type: 'pipeline_report_detail',
  settings: {
    title: 'Opportunity Detail',
    scrollable: true,
    projectNo: '',
    readOnly: true,
    opportunity: null as Opportunity | null,
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The opportunity' }),
    sections: element(Sections, {
      sections: [header, customer, details],
      titleOf: ({ PROJECT_TITLE }: Opportunity) => PROJECT_TITLE,
    }),
    tools: element(Tools, { cls: 'form', tools }),
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<OpportunityDetail>({
    readOnly: () => !mayWrite(),
    subTitle: (me) => me.opportunity?.PROJECT_TITLE,
    route: (me) => goToOpportunity.hash({ projectNo: me.getProjectNo() }),
    waiting: { when: (me) => !me.opportunity, load: (me) => () => me.#load() },
    sections: {
      when: (me) => !!me.opportunity,
      record: (me) => me.opportunity,
      readOnly: (me) => me.getReadOnly(),
    },
    tools: { subject: (me) => me },
    footer: {
      // "Save" disappears while a form beside the page has its own, so there aren't two buttons
      // for different things in view.
      when: (me) => !me.getReadOnly() && !!me.opportunity && !me.#isFormBeside,
      btnSave: (me) => ({ handler: () => me.#save() }),
    },
    // Nothing is tracked until the opportunity has loaded.
    trackViewConfig: (me) => me.opportunity && { category: 'Projects/Detail', linker: [me.getProjectNo()] },
  });

  /**
   * Counts successful saves. `#renew` compares the number from before its request with the one
   * after it.
   */
  #saves = 0;

  protected override ready() {
    super.ready();
    // A change told within the program renews only the counts.
    renewWhenChanged(
      this,
      () => counted,
      () => this.#renew(),
    );
    // Coming back may renew the other fields too. Before the first load there is nothing to renew,
    // as `waiting` does the loading.
    whenBack(this, () => this.opportunity && this.#renew(true));
  }

  /** Null until it has come. */
  get opportunity() {
    return this.getOpportunity();
  }

  /** A form beside it is saved first, with a button of its own. */
  get #isFormBeside() {
    // On a narrow screen nothing stands beside the page, and null fails the checks below. A task
    // counts only while it is being edited, the section and new-task pages as soon as they are
    // open.
    const page = screen.isWide ? this.up(MasterNavContainer)?.activeItem : null;
    const isEdited = page instanceof TaskDetail && page.getIsEditing();
    return isEdited || page instanceof SectionPage || page instanceof CreateTask;
  }

  async #load() {
    const opportunity = new Opportunity();
    const isLoaded = await opportunity.load({ PROJECT_CONTROL_NO: this.getProjectNo() });
    // Set only on success, as this setting switches from the waiting element to the sections. The
    // returned value tells the waiting element how it went.
    if (isLoaded) this.setOpportunity(opportunity);
    return isLoaded;
  }

  /**
   * Others may have changed the rest, too: that waits while something isn't saved that was chosen for what stands here. What
   * was asked for before a save doesn't know of it. Its lists join theirs once they are saved.
   */
  async #renew(isBack = false) {
    // Noted before the request: if it is 0 here and a save makes it 1 before the answer comes, the
    // answer is older than the save and only its counts are used.
    const saves = this.#saves;
    const params = { PROJECT_CONTROL_NO: this.getProjectNo() };
    const { success, data } = await request(opportunityDetail, params, unnoticed);
    // Read after the wait, so that the record standing in the page by then is the one to be
    // renewed.
    const { opportunity } = this;
    if (!success || !opportunity) return;
    const newer = Opportunity.read(data).getData(true);
    // The two lists are left out of `rest`, so a renewal never replaces them.
    const { OCN_CNT, TASK_CNT, ASSOCIATIONS_MFR: _makers, ASSOCIATIONS_GRP: _groups, ...rest } = newer;
    const isFree = this.isShown && !this.#isFormBeside && !opportunity.isDirty && saves === this.#saves;
    // When a condition fails, `false` is spread, which adds nothing, and the counts are still set.
    // `dirty: false` marks the values as the server's, so that "Save" doesn't send them back.
    opportunity.set({ OCN_CNT, TASK_CNT, ...(isBack && isFree && rest) }, { dirty: false });
  }

  async open(section: typeof groups) {
    await this.getSections()?.open(section);
    // The section opens itself through `Sections`, so there is no page to hand to the tools.
    return null;
  }

  attachments() {
    const { opportunity } = this;
    if (!opportunity) return null;
    const { PROJECT_TITLE: subTitle, ATTACHMENT_CONTROL_NO: ctlNo } = opportunity;
    // `modified` holds the value from before an unsaved change: after TX13 was changed to TX14 it
    // gives TX13. Once that is saved the entry is gone and `TQ_LOC` itself answers.
    const page = create(AttachmentsForm, {
      subTitle,
      ctlNo,
      // Files belong to the location at which the server has it, whatever was chosen and isn't saved.
      tqLoc: bound(() => (opportunity.modified.get('TQ_LOC') as string | undefined) ?? opportunity.TQ_LOC),
      entity: 'prjtrack',
      readOnly: this.getReadOnly(),
      beside: named<Component>('opportunity_view'),
    });
    page.on('attachment_viewed', (_page, { USER_FILE }) =>
      trackEvent('Projects/Detail/View Attachment', [this.getProjectNo(), USER_FILE]),
    );
    page.on('store_data_changed', (_page, store) => {
      // A store that hasn't loaded yet would put a wrong count on the button.
      if (store?.hasLoaded) opportunity.set({ ATTACH_CNT: store.count }, { dirty: false });
    });
    return page;
  }

  /**
   * The order matters: first the customer is compared, then texts are joined, and only then is the
   * record sent. Either of the first steps may ask the server for the current state.
   */
  async #update() {
    const opportunity = this.opportunity!;
    const params = { PROJECT_CONTROL_NO: opportunity.PROJECT_CONTROL_NO };
    const origin = { operation: opportunityDetail, params };
    // Somebody of the customer before has nothing to do with the one whom a colleague has chosen since.
    const follow = () => catchUp(opportunity, origin);
    // The customer is compared only if the person was changed. When a colleague has chosen another
    // customer, the save ends here without sending, and a person has to be chosen for the new one.
    if (
      opportunity.isModified('CUSTOMER_OWNER') &&
      (await isAnother(opportunity, 'CUSTOMER_NUMBER', follow))
    ) {
      opportunity.CHOSEN_NAME = '';
      return { success: false };
    }
    const joined = await joinedTexts(opportunity, ['ROADBLOCK', 'NOTEBOOK'], origin);
    // Begun before the request. The function it returns is called only after success, so a failed
    // save leaves the changes waiting.
    const takeOver = opportunity.beginSave();
    // `joined` is spread last, so the texts that include a colleague's lines replace those in the
    // body.
    const outcome = await projectTracking.update({ ...opportunity.updateBody(), ...joined });
    // Without an answer the update may or may not have been stored, and the record has to remember
    // that for the next save.
    if (outcome.fate === 'unknown') opportunity.noteUnheard();
    if (outcome.success) {
      // A renewal asked for before this point now finds another number and leaves the saved fields
      // alone.
      this.#saves++;
      takeOver();
      // The joined texts are stored already, so they go in as unchanged. Otherwise the record
      // would wait to be saved again.
      opportunity.set(joined, { dirty: false });
    }
    return outcome;
  }

  #save() {
    const opportunity = this.opportunity!;
    const { PROJECT_TITLE } = opportunity;
    // The result goes back to the button's handler; the trials read it there to learn whether the
    // save succeeded.
    return submit({
      check: { validate: () => validation([], opportunity.getValidationErrors()) },
      confirm: { title: 'Save', message: `Update details for ${PROJECT_TITLE}?` },
      send: () => this.#update(),
      done: 'Project details were sucessfully updated',
    });
  }
}
