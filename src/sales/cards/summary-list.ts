import type { Params } from '../../data/store';
import { BusPeriodSelector } from '../../components/dates';
import { addDays, type Level } from '../../components/dates/calendar';
import { today } from '../../components/dates/today';
import { List } from '../../components/list/list';
import { bindings, type Component, define, element } from '../../foundation/component';
import { areEqual, pruneEmpty } from '../../foundation/values';
import { type Asked, titleOf } from '../asked';
import { chartOf } from '../detail/insight-chart';
import type { FigurePage } from '../figure-page';

const levels: Readonly<Record<string, Level>> = { DAILY: 'D', MTD: 'M', YTD: 'Y' };

/** Figures of one location or account for a period that is chosen above them. */
export class SummaryList extends define(List<any>, {
  type: 'sales_summary_list',
  settings: {
    scrollable: false,
    loadOnPainted: true,
    /** Whose figures they are, in the server's words. */
    subject: {} as Params,
    /** How many days ago the latest figures are. */
    daysBehind: 0,
    /** The page that stands beside the card: its row is marked. */
    shown: null as Component | null,
  },
  eConfig: {
    options: { filter: 'REQUEST_TYPE' },
    busPeriodSelector: element(BusPeriodSelector, { docked: 'top', disableWeekends: true }),
  },
}) {
  static css = 'sales-summary';
  static bindings = bindings<SummaryList>({
    params: (me) => pruneEmpty({ ...me.getSubject(), BUS_PERIOD: me.getBusPeriodSelector()?.getValue() }),
    busPeriodSelector: {
      level: (me) => levels[me.getTimeSpan()] ?? 'D',
      maxDate: (me) => me.latestDay,
    },
  });

  protected override ready() {
    super.ready();
    this.followChange(
      () => [this.getTimeSpan(), this.getParams()?.BUS_PERIOD].join(),
      () => {
        const page = this.getShown();
        const asked = this.#askedBeside;
        // It was opened by its address, as after a reload.
        if (asked && this.isMine(page) && !page.getFollowsCard())
          page.setParams(asked.VIEW_AS_ROLE ? asked : chartOf(asked));
      },
    );
  }

  /** Whether a page is about one of the card's figures. */
  isMine(_page: Component | null): _page is FigurePage {
    return false;
  }

  /** What the page beside the card would ask for now; null where that is about a customer or a part of the figure. */
  get #askedBeside(): Asked | null {
    const page = this.getShown();
    if (!this.isMine(page)) return null;
    const asked = this.askedAbout(page.asked.DATA_TYPE, page.asked.VIEW_AS_ROLE);
    const { REQUEST_TYPE, BUS_PERIOD } = asked;
    return areEqual({ ...page.asked, REQUEST_TYPE, BUS_PERIOD }, asked) ? asked : null;
  }

  /** The figure that stands beside the card, unless it is of another period, as after a reload. */
  get shownType(): string | null {
    const page = this.getShown();
    const asked = this.#askedBeside;
    if (!asked || !this.isMine(page)) return null;
    const isOfPeriod = [asked, chartOf(asked)].some((each) => titleOf(each) === titleOf(page.asked));
    return isOfPeriod ? asked.DATA_TYPE : null;
  }

  get latestDay() {
    return addDays(today(), -this.getDaysBehind());
  }

  getTimeSpan(): string {
    return (this.getOptions()?.getValue() as string | null) ?? '';
  }

  protected override classOf() {
    return 'level';
  }

  get isAboutAccount() {
    const { CUSTOMER_NO, NATL_ACCT_NO } = this.getSubject();
    return !!(CUSTOMER_NO || NATL_ACCT_NO);
  }

  /** What a page about one of the figures asks for; it is offered the levels of a role. */
  askedAbout(dataType: string, role?: string): Asked {
    const asked = { ...this.getParams(), REQUEST_TYPE: this.getTimeSpan(), DATA_TYPE: dataType };
    return { ...asked, ...(role && { VIEW_AS_ROLE: role }) } as Asked;
  }
}
