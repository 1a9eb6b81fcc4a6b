/*
 * Shows one line of a transaction at a time as a page in a card layout, under a stepper that leads
 * to its neighbours. The line in view isn't stored: it is found in the transaction's rows by
 * `lineNo` and `chosen`, so a step only sets these two and the follower in `ready` brings the
 * page. `#show` then either gives the page in view its newer data or slides in another one. Where
 * no line is found, the bindings choose between messages for rows that are awaited, that failed to
 * come, or that lack the line.
 */
import {
  bindings,
  type Component,
  Container,
  create,
  define,
  Display,
  element,
  html,
  named,
} from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { peek } from '../../foundation/reactive';
import { screen } from '../../foundation/screen';
import { user } from '../../data/session/current';
import { couldNotLoad } from '../../components/displays/failure';
import { Waiting } from '../../components/displays/waiting';
import { ActionPanel } from '../../components/panels/action-panel';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { headerPapers, orderActions } from '../actions/order-actions';
import { goToLine } from '../links';
import { torvekMobileTransactions } from '../operations';
import type { Order } from '../records/order';
import type { OrderLine } from '../records/order-line';
import { LinePage } from './line-page';
import { renewWhenBack, type Transaction } from './transaction';
import { TransactionTotal } from './transaction-total';
import './lines.css';

/** Leads from one line to its neighbours. */
class LineNavigator extends define(Display, {
  type: 'om_widget_line_navigator',
  settings: {
    docked: 'top' as const,
    lineNo: '',
    previous: null as (() => void) | null,
    next: null as (() => void) | null,
  },
}) {
  static css = 'stepper';

  override template() {
    const [previous, next] = [this.getPrevious(), this.getNext()];
    return html`<button type="button" class="button bare" ?disabled=${!previous} @click=${previous}>
        ${icon('angle-left')}Prev
      </button>
      <h2 class="name">LINE ${this.getLineNo().replace(/^0+/, '')}</h2>
      <button type="button" class="button bare" ?disabled=${!next} @click=${next}>
        Next${icon('angle-right')}
      </button>`;
  }
}

/** Stands in place of a line whose transaction didn't come. */
class MissedLine extends define(Display, {
  type: 'om_widget_missed_line',
  settings: { docked: 'top' as const, transaction: null as Transaction | null },
}) {
  static css = 'waiting';

  override template() {
    return couldNotLoad('The line', () => this.getTransaction()!.lines.reload());
  }
}

/** One line of a transaction after the other. */
export class LineDetail extends define(Container, {
  type: 'om_page_transactions_line_detail',
  settings: {
    layout: 'card' as const,
    transaction: null as Transaction | null,
    lineNo: null as string | null,
    /** Tells it from others with that number. */
    chosen: null as Order | null,
    beside: named<Component>('om_page_transactions_order_lines'),
  },
  eConfig: {
    lineNavigator: element(LineNavigator),
    waiting: element(Waiting, { docked: 'top' }),
    missed: element(MissedLine),
    gone: element(Display, { docked: 'top', data: 'No data available', cls: 'empty' }),
    disTotal: element(TransactionTotal),
    actionPanel: element(ActionPanel),
  },
}) {
  static bindings = bindings<LineDetail>({
    title: (me) => me.getTransaction()?.titles.title,
    subTitle: (me) => me.getTransaction()?.titles.subTitle,
    route: (me) => goToLine.hash({ lineNo: me.getLineNo() ?? undefined, ...me.getTransaction()?.address }),
    lineNavigator: {
      lineNo: (me) => me.line?.ORDER_LINE_NO ?? '',
      // Without a line `index` is -1: this looks up row -2 and yields null, while `next` looks up
      // row 0 and leads to the first line.
      previous: (me) => me.#stepTo(me.index - 1),
      next: (me) => me.#stepTo(me.index + 1),
    },
    waiting: { when: (me) => !me.line && !!me.getTransaction()?.lines.isAwaited },
    missed: {
      // `isGone` is ruled out here, so that a line missing from rows that did load is reported as
      // gone and not as a failure.
      when: (me) => !me.line && !me.isGone && !!me.getTransaction()?.lines.hasFailed,
      transaction: (me) => me.getTransaction(),
    },
    gone: { when: (me) => me.isGone },
    disTotal: { transaction: (me) => me.getTransaction() },
    actionPanel: {
      actions: (me) => {
        const transaction = me.getTransaction();
        if (!transaction || !me.line) return [];
        // The papers of the header join the line's own actions only on a wide screen, and only for
        // users with `placeOrder`.
        const isAlone = !screen.isWide || !user.hasAccess('placeOrder');
        return [...orderActions(transaction, me.line), ...(isAlone ? [] : headerPapers(transaction))];
      },
    },
  });

  #shownAt = -1;

  protected override ready() {
    super.ready();
    this.follow(
      () => this.line,
      (line) => void this.#show(line),
    );
    this.follow(
      () => this.isGone,
      (isGone) => isGone && peek(() => this.activeItem)?.end(),
    );
    renewWhenChanged(
      this,
      () => torvekMobileTransactions.getLineItemDetail.operation,
      (told) => this.getTransaction()?.lines.renew({ unseen: true, told }),
    );
    renewWhenBack(this);
  }

  get #lines(): readonly OrderLine[] {
    return this.getTransaction()?.lines.rows ?? [];
  }

  /** -1 when there is no such line. */
  get index(): number {
    const chosen = this.getChosen();
    const named = this.#lines.filter(({ ORDER_LINE_NO }) => ORDER_LINE_NO === this.getLineNo());
    const line = named.find((each) => chosen && each.isSamePart(chosen)) ?? named[0];
    return line ? this.#lines.indexOf(line) : -1;
  }

  get line(): OrderLine | null {
    return this.#lines[this.index] ?? null;
  }

  /** It has been taken off its order, or the order has been deleted. */
  get isGone(): boolean {
    const lines = this.getTransaction()?.lines;
    // While rows are awaited nothing counts as gone, or a line would be reported as missing before
    // its transaction has come.
    return !this.line && !!lines?.hasLoaded && !lines.isAwaited;
  }

  /**
   * Null beyond either end, which disables the button. Both values are set because a neighbour can
   * be another part with the same number.
   */
  #stepTo(index: number) {
    const line = this.#lines[index];
    if (!line) return null;
    return () => {
      this.setChosen(line);
      this.setLineNo(line.ORDER_LINE_NO);
    };
  }

  /** A later line comes from the right. */
  async #show(line: OrderLine | null) {
    const shown = this.activeItem as LinePage | null;
    const before = shown?.getData() as OrderLine | null | undefined;
    if (!line || line === before) return;
    const transaction = this.getTransaction()!;
    // Another line may come into view while `fill` is awaited, so the data is only handed over if
    // this line is still the current one. Where `fill` answers false, the page keeps what it
    // showed.
    if (shown && before?.ORDER_LINE_NO === line.ORDER_LINE_NO && before.isSamePart(line)) {
      // The same one, read again: whoever reads it stays where they are.
      if ((await transaction.fill(line)) && line === this.line) shown.setData(line);
      return;
    }
    // The old index has to be read before it is overwritten. From index 1 to 2 the animation is
    // 'left', back to 1 it is 'right'; the first page, or another one at the same index, comes
    // without any.
    const [last, now] = [this.#shownAt, this.index];
    this.#shownAt = now;
    const animation = !shown || now === last ? undefined : now > last ? 'left' : 'right';
    const page = create(LinePage, { data: line, fill: (each) => transaction.fill(each) });
    await this.addItem(page, { animation, destroyActive: true });
  }
}
