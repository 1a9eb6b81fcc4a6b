/*
 * Shows one lead and offers what can be done with it. The page keeps a single Lead that is filled
 * in place: a waiting panel loads it, and once it has an id the header, tools and facts appear.
 * Changes told elsewhere load it again, with simultaneous requests sharing one load. Converting
 * renews the lead first, opens the wizard on a copy and afterwards runs what the person had wanted
 * to add.
 */
import type { Action } from '../../components/actions';
import { Waiting } from '../../components/displays/waiting';
import { pages } from '../../components/pages';
import { answered } from '../../components/answered';
import { ActionPanel } from '../../components/panels/action-panel';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { submit } from '../../components/submit';
import { Tools } from '../../components/tools/tools';
import { unlessLeft } from '../../components/unless-left';
import { sameWords } from '../../data/request/failure-message';
import { notice } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import {
  bindings,
  type Component,
  Container,
  create,
  define,
  element,
  named,
} from '../../foundation/component';
import { ConvertLead, isConverted, isNotOpen } from '../convert/convert-lead';
import { EditLead } from '../edit/edit-lead';
import { goToLead } from '../links';
import { listBeside } from '../list/my-leads';
import { leadsManagement } from '../operations';
import { Lead } from '../records/lead';
import { LeadFacts, LeadHeader } from './displays';
import { opportunityFor, quoteFor } from './hand-over';
import { LeadNotebook } from './lead-notebook';
import { leadTools } from './lead-tools';
import { isOffered, type OfferName } from './offers';
import { AssignLead, CloseLead } from './trays';

/** Nobody may take it for a failure of the conversion that they have just asked for. */
const notFollowed = sameWords(
  'The lead is a customer now, but could not be loaded again. Please try again to add what you wanted.',
);

/**
 * Takes the page rather than the lead, because the panel's binding tests and runs actions with the
 * page.
 */
const when =
  (name: OfferName) =>
  ({ lead }: LeadDetail) =>
    isOffered(name, lead);

/**
 * The order here is the order in the panel. An action without a condition, such as the notebook,
 * is offered whenever the lead is there.
 */
const actions: readonly Action<LeadDetail>[] = [
  { text: 'Convert Lead', icon: 'handshake', when: when('convert'), handler: (page) => page.convert() },
  {
    text: 'Assign Lead',
    icon: 'user-tag',
    when: when('assign'),
    handler: ({ lead }) => create(AssignLead, { lead }).show(),
  },
  { text: 'Notebook', icon: 'book', handler: (page) => page.openNotebook() },
  {
    text: 'Edit Lead',
    icon: 'pencil-alt',
    when: when('edit'),
    handler: ({ lead }) => pages.addItemToTab(create(EditLead, { lead })),
  },
  { text: 'Re-Open Lead', icon: 'undo', when: when('reOpen'), handler: (page) => page.reOpen() },
  {
    text: 'Close Lead',
    icon: 'window-close',
    when: when('close'),
    handler: ({ lead }) => create(CloseLead, { lead }).show(),
  },
];

/** Who has asked, how they are reached, and everything that can be done about it. */
export class LeadDetail extends define(Container, {
  type: 'leads_detail',
  settings: {
    title: 'My Leads',
    scrollable: true,
    leadId: '',
    beside: named<Component>('leads_view'),
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The lead' }),
    header: element(LeadHeader, { cls: 'section' }),
    tools: element(Tools, { cls: 'form', tools: leadTools }),
    facts: element(LeadFacts),
    actionPanel: element(ActionPanel, { title: 'Actions' }),
  },
}) {
  static css = 'paper';
  static bindings = bindings<LeadDetail>({
    route: (me) => goToLead.hash({ id: me.getLeadId() }),
    subTitle: (me) => me.lead.COMPANY_NAME,
    waiting: { when: (me) => !me.isThere, load: (me) => () => me.lead.load({ LEAD_ID: me.getLeadId() }) },
    header: { when: (me) => me.isThere, lead: (me) => me.lead },
    tools: { when: (me) => me.isThere, subject: (me) => me },
    facts: { when: (me) => me.isThere, lead: (me) => me.lead },
    actionPanel: {
      // Beside the list of leads the panel works with that list's store; without one it gets null.
      store: (me) => listBeside(me)?.getStore() ?? null,
      // The page's own actions come first, then the list's. Until the lead has come only the
      // list's are shown. Each handler is bound to this page, since the panel calls it without
      // one.
      actions: (me) => [
        ...actions
          .filter((action) => me.isThere && (!action.when || action.when(me)))
          .map(({ when: _when, ...action }) => ({ ...action, handler: () => action.handler(me) })),
        ...(listBeside(me)?.getActions() ?? []),
      ],
    },
  });

  /** Empty until it has come. */
  readonly lead = new Lead();
  /**
   * The load under way, or null between loads.
   */
  #renewing: Promise<boolean> | null = null;

  get isThere() {
    return !!this.lead.LEAD_ID;
  }

  protected override ready() {
    super.ready();
    // Both callbacks do nothing until the lead has an id, because the first load belongs to the
    // waiting panel.
    renewWhenChanged(
      this,
      () => Lead.source,
      (told) => this.isThere && this.#renew(told),
      (told) => this.isThere && this.lead.load({}, { told }),
    );
  }

  /** Several who ask at a time get one answer. */
  #renew(told?: Readonly<Record<string, string>>) {
    // A second caller gets the promise of the first, and its own words for a failure aren't used.
    // Clearing it in finally matters after failures too, or later callers would get the old answer
    // forever.
    return (this.#renewing ??= this.lead.load({}, { told }).finally(() => (this.#renewing = null)));
  }

  /**
   * What the person had in mind goes on once the lead is a customer, who begins with what colleagues have made of the
   * lead since the page was opened.
   */
  async convert(then?: (lead: Lead) => unknown) {
    const { lead } = this;
    const isLatest = await unlessLeft(this.#renew());
    // A load that failed ends here as well, so nobody starts from outdated data.
    if (!isLatest || this.isEnded) return undefined;
    // Tested before the offer, so that a lead converted by a colleague still goes on to the quote
    // or opportunity instead of being reported as not open.
    if (lead.CUSTOMER_NO) {
      await answered(notice.alert(isConverted));
      return then?.(lead);
    }
    if (!isOffered('convert', lead)) {
      void notice.alert(isNotOpen);
      return undefined;
    }
    // The page may have followed by itself already, or be about to.
    const follow = async () => (await this.#renewing, lead.CUSTOMER_NO || this.#renew(notFollowed));
    // Whoever went on to another customer meanwhile would order for this one.
    const converted = async () => {
      // follow first waits for a load already running and starts another only if the customer
      // number is still empty. If that fails, then isn't called, and notFollowed tells why. The
      // mask is held from the start of follow until it settles.
      if (then && (await follow().finally(holdMask()))) await then(lead);
    };
    // The wizard edits a copy, so what is typed there doesn't show on this page before the
    // conversion.
    return pages.addItemToTab(create(ConvertLead, { lead: ConvertLead.copyOf(lead), converted }));
  }

  async #asCustomer(what: string, then: (lead: Lead) => unknown) {
    // A customer needs no question; otherwise the wish travels through convert and runs after the
    // wizard.
    if (this.lead.CUSTOMER_NO) return then(this.lead);
    const message = `This lead must be converted before a ${what} can be added. Do you wish to convert?`;
    // Gives false if the person declines, and nothing is opened.
    return (await notice.confirm({ title: 'Convert', message })) && this.convert(then);
  }

  addQuote() {
    return this.#asCustomer('quote', quoteFor);
  }

  addOpportunity() {
    return this.#asCustomer('pipeline project', opportunityFor);
  }

  reOpen() {
    const { LEAD_ID } = this.lead;
    return submit({
      confirm: { title: 'Re-Open Lead', message: 'Do you wish to re-open this Lead?' },
      send: () => leadsManagement.openLead({ LEAD_ID }),
      done: 'Lead was successfully re-opened.',
    });
  }

  async openNotebook() {
    const { LEAD_ID: leadId, COMPANY_NAME: leadName } = this.lead;
    const page = create(LeadNotebook, { leadId, leadName });
    // The text is loaded before the page is shown. It is no longer wanted if loading failed or
    // this page has ended meanwhile.
    const isWanted = async () => (await page.load()) && !this.isEnded;
    // The tab gets a promise at once, and null when there is nothing to add. The notebook page
    // already exists by then, so it has to be ended here.
    await pages.addItemToTab(isWanted().then((isThere) => (isThere ? page : (page.end(), null))));
  }
}
