import { List } from '../components/list/list';
import { bindings, bound, type Component, define, named } from '../foundation/component';
import type { Option } from '../foundation/controls';
import { peek } from '../foundation/reactive';
import type { Asked } from './asked';
import { subjectOf, titleOf } from './asked';
import { isToday } from './levels';

/** A list of one kind of figure. What it asks for names its title, its address and its levels. */
export abstract class FigurePage extends define(List<any>, {
  type: 'sales_page_figures',
  settings: {
    /** Whose figures they are, where the page that led here knows the name. */
    subject: '',
    /** It was opened from a card, and asks for that card's location and period also when they change. */
    followsCard: false,
    beside: named<Component>('sales_view'),
  },
}) {
  static bindings = bindings<FigurePage>({
    title: (me) => titleOf(me.asked),
    subTitle: (me) => me.getSubject() || subjectOf(me.asked),
    route: (me) => me.address,
  });

  get asked(): Asked {
    return (this.getParams() ?? {}) as Asked;
  }

  /** The hash that opens the page again. */
  abstract get address(): string;

  /** Another period leaves the level that was chosen, unless its figures aren't known by that one. */
  protected levelAmong(levels: readonly Option[]) {
    const chosen = peek(() => this.getOptions()?.getValue());
    return (levels.find(({ value }) => value === chosen) ?? levels[0])?.value;
  }

  /** What a page about a part of these figures asks for, also when their card goes on to a period that knows it. */
  protected partOf(asked: Asked, as = (part: Asked) => part) {
    const isFinal = !!(asked.TERRITORY || asked.PRODUCT_CAT_CODE);
    return bound(() => {
      const { REQUEST_TYPE, BUS_PERIOD } = this.asked;
      return as(isFinal && isToday(this.asked) ? asked : { ...asked, REQUEST_TYPE, BUS_PERIOD });
    });
  }
}
