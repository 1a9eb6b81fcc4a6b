/*
 * Builds the cards of a dashboard: a header with name and buttons, a footer with text and link,
 * and between them what a subclass lays out. Header and footer read the settings of the card that
 * owns them and fire their events on it, so listeners deal with the card alone. The tappable kind
 * also reports taps on the rest of itself and swipes over it. There a key is turned into a click
 * first, so that keyboard and pointer end in the same event.
 */
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { icon, type IconName } from '../../foundation/controls';
import { followDrags } from '../../foundation/drag';
import './dashboard-widget.css';

interface CardButton {
  readonly icon: IconName;
  /**
   * Goes into aria-label, since the button itself shows nothing but the icon.
   */
  readonly label: string;
  readonly event: 'refresh_tap' | 'btn_help_tap';
}

const help: CardButton = { icon: 'question-circle', label: 'Help', event: 'btn_help_tap' };

class WidgetHeader extends define(Display, { type: 'widget_header' }) {
  static tag = 'header';

  override template() {
    const card = this.owner as DashboardWidget;
    // Help stands before the card's own action; a false or null in this list is drawn as nothing.
    const buttons = [card.getHasHelp() && help, card.getBtnAction()];
    return html`<h2 class="name">${card.getWidgetTitle()}</h2>
      ${buttons.map((button) => (button ? this.#button(button, card) : nothing))}`;
  }

  #button({ icon: name, label, event }: CardButton, card: DashboardWidget) {
    const tap = () => card.fire(event);
    return html`<button type="button" class="button bare" aria-label=${label} @click=${tap}>
      ${icon(name)}
    </button>`;
  }
}

class WidgetFooter extends define(Display, { type: 'widget_footer' }) {
  static tag = 'footer';

  override template() {
    const card = this.owner as DashboardWidget;
    const tap = () => card.fire('footer_link_tap');
    const link = card.getFooterLink();
    return html`${card.getFooterText() || nothing}${
      link ? html`<button type="button" class="button bare" @click=${tap}>${link}</button>` : nothing
    }`;
  }
}

/** Loads the card again. */
export const refresh: CardButton = { icon: 'sync-alt', label: 'Refresh', event: 'refresh_tap' };

/**
 * A tile of a dashboard: its name with a button or two, what a subclass places between, and a link that leads
 * on.
 */
export class DashboardWidget extends define(Container, {
  type: 'dashboard_widget',
  settings: {
    widgetTitle: '',
    btnAction: null as CardButton | null,
    hasHelp: false,
    footerText: '',
    footerLink: '',
  },
  events: {} as {
    refresh_tap: [];
    btn_help_tap: [];
    footer_link_tap: [];
  },
  eConfig: { header: element(WidgetHeader), footer: element(WidgetFooter) },
}) {
  static tag = 'section';
  static css = 'card';
  static bindings = bindings<DashboardWidget>({
    // One of the three is enough: a card without a name still needs the header for its buttons.
    header: (me) => !!(me.getWidgetTitle() || me.getBtnAction() || me.getHasHelp()),
    footer: (me) => !!(me.getFooterText() || me.getFooterLink()),
  });
}

/**
 * The least distance of a drag that counts as a swipe, in either direction: 90 is one, -20 is not.
 */
const leastSwipe = 60;

/** A card that is one thing to tap or to swipe over. */
export class TemplateDisplay extends define(DashboardWidget, {
  type: 'template_display',
  settings: { data: null as unknown },
  events: {} as {
    widget_tap: [tap: MouseEvent];
    widget_swipe: [direction: 'left' | 'right' | 'up' | 'down'];
  },
  eConfig: { display: element(Display) },
  eLayout: ['header', 'display', 'footer'],
}) {
  static css = 'template-display';
  static bindings = bindings<TemplateDisplay>({ display: { data: (me) => me.getData() } });

  protected override ready() {
    super.ready();
    this.listen(this.el, 'click', (event) => {
      // The whole footer is left out, its plain text included, but of the header only the buttons:
      // a tap on the name still counts as one on the card.
      if (!(event.target as Element).closest('header button, footer')) this.fire('widget_tap', event);
    });
    this.#followSwipes('x', 'left', 'right');
    // A finger scrolls the page this way.
    this.#followSwipes('y', 'up', 'down');
  }

  /** What the card shows is its button for the keyboard. */
  updateDisplay(display: Display | null) {
    if (!display) return;
    const { el } = display;
    el.tabIndex = 0;
    el.role = 'button';
    el.onkeydown = (event) => {
      // Keys that are pressed in something inside the display belong to that and are left alone.
      if (event.target !== el || !['Enter', ' '].includes(event.key)) return;
      // The space bar would scroll the page as well.
      event.preventDefault();
      // This click bubbles up to the listener on the card, which fires widget_tap as for a
      // pointer.
      el.click();
    };
  }

  #followSwipes<Way extends 'left' | 'right' | 'up' | 'down'>(axis: 'x' | 'y', back: Way, forth: Way) {
    const end = (by: number) => {
      // The sign gives the direction: along x, 90 fires "right" and -90 fires "left".
      if (Math.abs(by) >= leastSwipe) this.fire('widget_swipe', by < 0 ? back : forth);
    };
    this.keep(followDrags(this.el, { axis, begin: () => true, move() {}, end }));
  }
}
