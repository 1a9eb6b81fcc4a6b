import { define, html, nothing, type Content } from '../../foundation/component';
import { OptionBar } from '../../foundation/controls';
import type { Filter, Store } from '../../data/store';
import './list-options.css';

/** Chooses what a store shows: the filters of the choice take the place of those before, and the store loads once. */
export class ListOptionsAndDisplays extends define(OptionBar, {
  type: 'list_options_and_displays',
  settings: {
    docked: 'top' as const,
    /** The property that has the chosen value, or what else a choice stands for. */
    filter: null as string | ((value: any) => readonly Filter[]) | null,
    /** What stands beside the options, such as the date of the figures. */
    display: null as Content | null,
    displayPosition: 'right' as 'left' | 'right' | 'top' | 'bottom',
    store: null as Store<any> | null,
  },
}) {
  /** The filters that the store has from these options. */
  #chosen: readonly Filter[] = [];

  #filtersFor(value: unknown): readonly Filter[] {
    const filter = this.getFilter();
    if (!filter || value === null) return [];
    return typeof filter === 'string' ? [{ property: filter, value }] : filter(value);
  }

  updateValue() {
    this.#choose();
  }

  updateStore(store: Store<any> | null, old?: Store<any> | null) {
    if (old) exchange(old, this.#chosen, []);
    this.#chosen = [];
    if (store && !old) this.#takeFrom(store);
    this.#choose();
  }

  #choose() {
    const store = this.getStore();
    if (!store) return;
    const filters = this.#filtersFor(this.getValue());
    exchange(store, this.#chosen, filters);
    this.#chosen = filters;
  }

  /** A store that was given one of the values as a parameter shows that option chosen. */
  #takeFrom({ params }: Store<any>) {
    const asked = this.getOptions().find(({ value }) => {
      const [filter, ...others] = this.#filtersFor(value);
      return filter && !others.length && params[filter.property] === filter.value;
    });
    if (asked) this.setValue(asked.value);
  }

  override template() {
    const display = this.getDisplay();
    const beside = display && html`<div class="beside ${this.getDisplayPosition()}">${display}</div>`;
    return html`${super.template()}${beside ?? nothing}`;
  }

  /** Whoever shows the store next doesn't find this choice in it. */
  override end() {
    const store = this.getStore();
    store?.suspendAutoLoad();
    if (store) exchange(store, this.#chosen, []);
    store?.resumeAutoLoad(true);
    super.end();
  }
}

const nameOf = ({ id, property }: Filter) => id ?? property;

function exchange(store: Store<any>, old: readonly Filter[], now: readonly Filter[]) {
  const names = now.map(nameOf);
  const gone = old.map(nameOf).filter((name) => !names.includes(name));
  store.change(() => {
    if (gone.length) store.removeFilter(gone);
    if (now.length) store.filter(now);
  });
}
