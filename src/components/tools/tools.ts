import { type Component, type Content, define, Display, html, nothing } from '../../foundation/component';
import { icon, stayMarked, whenMeant, type IconName } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { List } from '../list/list';
import { MasterNavContainer, routeOf } from '../navigation';
import { pages } from '../pages';
import './tools.css';

/** Leads to a page about a subject, such as an order, and says how much stands there. */
export interface Tool<Subject> {
  readonly text: string;
  readonly icon?: IconName;
  /** How many there are, or what is the matter; 0, an empty text, false and null say nothing. */
  readonly mark?: (subject: Subject) => Content | number | false | null;
  /** The tool is there only while this answers true. */
  readonly when?: (subject: Subject) => boolean;
  /** The hash of its page; the tool is marked while that stands beside it. */
  readonly route?: (subject: Subject) => string;
  /** Makes a page that has no hash; null where none is to open after all. */
  readonly page?: (subject: Subject) => Component | null | Promise<Component | null>;
}

const sign = (name: IconName, label: string, cls = '') =>
  html`<span class=${cls} role="img" aria-label=${label}>${icon(name)}</span>`;

/** Marks for what is set or done, and for what somebody should look at. */
export const checked = (label = 'Yes') => sign('check', label);
export const warning = (label: string) => sign('exclamation-circle', label, 'warns');

/** A table of tools as buttons, one below the other. */
export class Tools extends define(Display, {
  type: 'tools',
  settings: { subject: null as unknown, tools: [] as readonly Tool<any>[] },
}) {
  #taps = 0;

  override template() {
    const subject = this.getSubject();
    if (subject === null) return nothing;
    const offered = this.getTools().filter(({ when }) => !when || when(subject));
    return html`${offered.map((tool) => this.#button(tool, subject))}`;
  }

  /** What stands beside the list that these tools belong to. */
  get #beside(): string | null {
    const view = this.up(MasterNavContainer);
    return (view?.shown ?? view?.getUnchosen())?.getRoute() ?? null;
  }

  #button(tool: Tool<any>, subject: unknown) {
    const mark = tool.mark?.(subject);
    const route = tool.route?.(subject);
    const open = whenMeant(() => stayMarked(this.#open(tool, subject)));
    const isCurrent = route !== undefined && route === this.#beside;
    return html`<button
      type="button"
      class="button onward"
      aria-current=${isCurrent ? 'page' : nothing}
      @click=${open}
    >
      ${tool.icon ? icon(tool.icon) : nothing}${tool.text}${
        mark ? html`<span class="badge">${mark}</span>` : nothing
      }
    </button>`;
  }

  /** Of several that are on their way, the page that was asked for last opens, and only once. */
  async #open(tool: Tool<any>, subject: unknown) {
    const tap = ++this.#taps;
    const route = tool.route?.(subject);
    const view = this.up(MasterNavContainer);
    // A form that was opened on its page has the same address, as has a list that was filtered.
    const force = route === this.#beside && (view!.pages.length > 1 || view!.shown instanceof List);
    if (route !== undefined) await router.redirectTo(route, { force });
    if (tool.page) await pages.addItemToTab(this.#pageOf(tool, subject, tap));
  }

  async #pageOf(tool: Tool<any>, subject: unknown, tap: number): Promise<Component | null> {
    const page = (await tool.page!(subject)) ?? null;
    // Without an address of its own it has that of these tools.
    if (page?.getRoute() === null) page.setRoute(routeOf(this));
    // Whoever has gone back meanwhile, also within a wizard, doesn't want it any more.
    if (tap === this.#taps && this.isStaying) return page;
    page?.end();
    return null;
  }
}
