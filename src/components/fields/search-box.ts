import { device } from '../../device/device';
import {
  Bound,
  bindings,
  CollapsibleContainer,
  Container,
  define,
  element,
} from '../../foundation/component';
import { Button } from '../../foundation/controls';
import './search-box.css';
import { Search } from './search';

/** A text to search for, typed or scanned; its button folds out while the field has the keyboard. */
export class SearchBox extends define(Container, {
  type: 'search_box',
  settings: {
    value: '',
    placeholder: 'Search',
    /** False keeps the button in view. */
    collapsible: true,
    clearOnSearch: true,
    /** Fields of the records that the screen compares the text with. */
    searchFields: [] as readonly string[],
    /** Searches for the text; without one nothing happens. */
    handler: null as ((text: string) => unknown) | null,
  },
  eConfig: {
    inputContainer: element(Container, { name: 'inputContainer', cls: 'input-container' }),
    txtSearch: element(Search, { name: 'txtSearch' }),
    btnBarcode: element(Button, { name: 'btnBarcode', icon: 'barcode', label: 'Scan', kind: 'bare' }),
    collapsingTray: element(CollapsibleContainer, { name: 'collapsingTray' }),
    btnSearch: element(Button, { name: 'btnSearch', text: 'Search', kind: 'steel' }),
  },
  eLayout: [
    { name: 'inputContainer', children: ['txtSearch', 'btnBarcode'] },
    { name: 'collapsingTray', children: ['btnSearch'] },
  ],
}) {
  static css = 'searchbox';
  static bindings = bindings<SearchBox>({
    txtSearch: {
      placeholder: (me) => me.getPlaceholder(),
      value: new Bound<string, SearchBox>(
        (me) => me.getValue(),
        (value, me) => me.setValue(value),
      ),
    },
    btnBarcode: { when: () => device.isNative, handler: (me) => () => me.scan() },
    btnSearch: { handler: (me) => () => me.search() },
  });

  protected override ready() {
    super.ready();
    const { el } = this;
    this.#fold(true);
    this.getTxtSearch()!.on('action', () => this.search());
    // The button isn't needed for the scanner, which searches by itself.
    this.listen(el, 'focusin', ({ target }) =>
      this.#fold(target === this.getBtnBarcode()?.el || this.getTxtSearch()!.isResting),
    );
    this.listen(el, 'focusout', ({ relatedTarget }) => {
      if (!el.contains(relatedTarget as Node | null)) this.#fold(true);
    });
    // A tap on the button must not take the keyboard away first: the button would go with it.
    const tray = this.getCollapsingTray();
    if (tray) this.listen(tray.el, 'mousedown', (event) => event.preventDefault());
  }

  #fold(isCollapsed: boolean) {
    if (this.getCollapsible()) this.getCollapsingTray()?.setCollapsed(isCollapsed);
  }
  updateCollapsible(collapsible: boolean) {
    if (!collapsible && this.isConfigured) this.getCollapsingTray()?.expand();
  }

  focus() {
    this.getTxtSearch()?.focus();
  }

  search() {
    const text = this.getValue().trim();
    if (this.getClearOnSearch()) this.setValue('');
    this.getTxtSearch()?.rest();
    if (text) this.getHandler()?.(text);
  }

  async scan() {
    const { barcode, searchTextOf } = await import('../barcode');
    const code = await barcode.read();
    const text = code === null ? null : searchTextOf(code);
    if (text === null || this.isEnded) return;
    this.setValue(text);
    this.search();
  }
}
