import type { DataRecord } from '../../data/record';
import type { Store } from '../../data/store';
import { bindings, Component, create, define, element } from '../../foundation/component';
import type { Action, Heading } from '../actions';
import { Actions } from './actions-menu';
import { ModelInput } from './model-input';
import { Tray } from './tray';

/** Filters and sorts a list by the records in which its store keeps the choices; without these it is empty. */
export class StoreActions extends define(Actions, {
  type: 'tq_widget_store_actions',
  settings: {
    store: null as Store<any> | null,
    /** Refuses a filter that no record would pass. */
    preventEmptyFilters: false,
  },
}) {
  static bindings = bindings<StoreActions>({
    actions: (me) => {
      const { filterModel, sortModel } = me.getStore() ?? {};
      return [
        ...(filterModel ? me.#choices('Filter', filterModel) : []),
        ...(sortModel ? me.#choices('Sort', sortModel) : []),
      ];
    },
  });

  #open: ModelInput | null = null;

  #choices(name: 'Filter' | 'Sort', model: DataRecord): Action<void>[] {
    const store = name === 'Filter' && this.getPreventEmptyFilters() ? this.getStore() : null;
    return [
      {
        text: name,
        icon: name === 'Filter' ? 'filter' : 'sort',
        handler: () => this.#show(create(ModelInput, { title: `${name} Options`, model, store })),
      },
      {
        text: `Clear ${name}`,
        icon: 'window-close',
        when: () => model.isDirty,
        handler: () => model.reject(),
      },
    ];
  }

  #show(panel: ModelInput) {
    this.#open?.end();
    this.#open = panel;
    panel.setDestroyOnHide(true);
    panel.show();
  }

  override end() {
    this.#open?.end();
    super.end();
  }
}

/**
 * Slides in with what a person can do on a page. The page that owns it shows its action button while there is
 * anything to offer, and a tap on that opens it.
 */
export class ActionPanel extends define(Tray, {
  type: 'panel_actions',
  settings: {
    title: 'Actions',
    actions: [] as readonly (Action<any> | Heading)[],
    /** Offers to filter and sort this one too. */
    store: null as Store<any> | null,
    closeOnAction: true,
    /** When there is one thing to do, `offer` does it at once. */
    goToOnlyAction: false,
  },
  eConfig: {
    storeActions: element(StoreActions),
    menu: element(Actions),
    footer: null,
    btnCancel: null,
    btnSave: null,
  },
}) {
  static bindings = bindings<ActionPanel>({
    storeActions: { store: (me) => me.getStore() },
    menu: { actions: (me) => me.getActions() },
  });

  protected override ready() {
    super.ready();
    for (const menu of [this.getStoreActions()!, this.getMenu()!])
      menu.on('action_tap', () => this.getCloseOnAction() && this.hide());
    const { owner } = this;
    if (!(owner instanceof Component)) return;
    this.keep(owner.on('btn_action_tap', () => this.show()));
    this.follow(
      () => this.offered.length > 0,
      (isThere) => owner.setShowAction(isThere),
    );
    this.keep(() => owner.setShowAction(false));
  }

  get offered(): readonly Action<any>[] {
    return [...this.getStoreActions()!.offered, ...this.getMenu()!.offered];
  }

  /** Opens it, unless the only thing to do is done at once. */
  offer() {
    const [only, ...others] = this.offered;
    const isOnly = !!only && !others.length && !only.disabled?.(undefined);
    if (this.getGoToOnlyAction() && isOnly) only.handler(undefined);
    else this.show();
  }
}
