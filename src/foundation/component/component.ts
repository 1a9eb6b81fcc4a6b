import type { IconName } from '../controls/icon';
import { peek } from '../reactive';
import { Base } from './base';
import type { ElementConfig } from './configs';
import type { Container } from './container';
import { define } from './define';
import { whenSeen } from './seen';
import { validation, type Validation } from './validation';
import { visited, type TrackedView } from './visits';

export type Side = 'left' | 'top' | 'right' | 'bottom';

export interface Tab {
  readonly icon?: IconName;
  /** In place of the title. */
  readonly text?: string;
  /** 0 and '' show none. */
  readonly badge?: number | string;
  /** Something new waits there. */
  readonly hasDot?: boolean;
}

/** What a page hears; whoever leads through pages adds to it. */
export interface PageEvents {
  /** The title bar's action button. */
  btn_action_tap: [];
}

const classNames = new WeakMap<object, string>();

/** The style classes of a component class and of those it extends, then its own type. */
function classNameOf(kind: typeof Component): string {
  const known = classNames.get(kind);
  if (known !== undefined) return known;
  const { type } = (kind as unknown as typeof Base).declared;
  const classes: string[] = [type.replaceAll('_', '-')];
  for (let each = kind; each.css !== undefined; each = Object.getPrototypeOf(each))
    if (Object.hasOwn(each, 'css') && each.css) classes.unshift(each.css);
  const name = [...new Set(classes.join(' ').split(' '))].join(' ');
  classNames.set(kind, name);
  return name;
}

/** A component with its place on the page, and what a page tells the title bar above it. */
export class Component extends define(Base, {
  type: 'component',
  settings: {
    name: '',
    title: '',
    subTitle: '',
    hideTitleBar: false,
    hideBack: false,
    hideAction: false,
    hideMainToolbar: false,
    /** The title bar shows its action button; a tap fires "btn_action_tap" here. */
    showAction: false,
    /** The hash that opens this page again; null for a page that no link leads to. */
    route: null as string | null,
    /** The list beside which this page stands where there is room, such as `element(Orders)`; made unless it is open. */
    beside: null as ElementConfig<any> | null,
    /** How a visit of this page is counted; a binding where it depends on what the page shows. */
    trackViewConfig: null as TrackedView | null,
    /** Counts the visit once the page is first seen; without it the page says when (`onTrackView`). */
    trackViewOnCreate: true,
    /** What its tab shows in a tab panel beside its title. */
    tab: null as Tab | null,
    hidden: false,
    cls: '',
    docked: null as Side | null,
    width: null as number | string | null,
    height: null as number | string | null,
    /** Its share of the room that its neighbours leave. */
    flex: null as number | null,
  },
  events: {} as PageEvents,
}) {
  static tag = 'div';
  /** Style classes beside the type's own name; those of the classes above are added. */
  static css = '';

  /** Its place among what its container shows; the container keeps it. */
  itemPosition = 0;
  readonly el: HTMLElement = document.createElement((this.constructor as typeof Component).tag);

  override configureWith(given: Record<string, unknown>, owner: Base | null): this {
    this.el.className = classNameOf(this.constructor as typeof Component);
    return super.configureWith(given, owner);
  }

  updateHidden(hidden: boolean) {
    this.el.hidden = hidden;
  }
  updateCls(cls: string, old?: string) {
    if (old) this.el.classList.remove(...old.split(' '));
    if (cls) this.el.classList.add(...cls.split(' '));
  }
  updateWidth(width: number | string | null) {
    this.el.style.inlineSize = inPixels(width);
  }
  updateHeight(height: number | string | null) {
    this.el.style.blockSize = inPixels(height);
  }
  updateFlex(flex: number | null) {
    this.el.style.flex = flex === null ? '' : String(flex);
  }

  updateTrackViewConfig(_view: TrackedView | null, before: TrackedView | null) {
    if (before) return;
    this.onFirstSeen(() => {
      if (this.getTrackViewOnCreate()) this.onTrackView();
    });
  }
  updateDocked() {
    if (this.isConfigured) (peek(() => this.parent) as Container | null)?.arrangeItem(this);
  }

  /** Nothing is wrong with it; inputs and containers know more. */
  validate(): Validation {
    return validation();
  }

  /** Stands above the page instead of in its container. */
  get isFloated(): boolean {
    return false;
  }

  /** Worked out from the page, never stored. */
  get isShown(): boolean {
    return this.el.isConnected && this.el.checkVisibility();
  }

  /** It is shown, and no page that is just sliding away. */
  get isStaying(): boolean {
    return this.isShown && !this.el.closest('.card-leaving');
  }

  #wasSeen: boolean | null = null;

  /** What is bound to it isn't built before the component comes into view. */
  get wasSeen(): boolean {
    this.reads.read('wasSeen');
    if (this.#wasSeen === null) {
      this.#wasSeen = false;
      this.onFirstSeen(() => {
        this.#wasSeen = true;
        this.reads.changed('wasSeen');
      });
    }
    return this.#wasSeen;
  }

  /** Calls back now or when it is first seen, and each time it is shown again (with true) or changes its size. */
  onSeen(seen: (isNew: boolean) => void) {
    return this.keep(whenSeen(this.el, seen));
  }

  onFirstSeen(seen: () => void) {
    const stop = this.onSeen(() => {
      stop();
      seen();
    });
  }

  /** Counts a visit, where the subject of the page has come after the page. */
  onTrackView() {
    const view = this.getTrackViewConfig();
    if (view) visited(view, this.getTitle());
  }

  /** Listens on the page for as long as the component lives. */
  listen<K extends keyof HTMLElementEventMap>(
    target: EventTarget,
    event: K,
    listener: (event: HTMLElementEventMap[K]) => void,
    options?: AddEventListenerOptions,
  ) {
    target.addEventListener(event, listener as EventListener, options);
    return this.keep(() => target.removeEventListener(event, listener as EventListener, options));
  }

  override end() {
    if (this.isEnded) return;
    peek(() => this.parent)?.releaseItem(this);
    this.el.remove();
    super.end();
  }
}

const inPixels = (size: number | string | null) => (typeof size === 'number' ? `${size}px` : (size ?? ''));
