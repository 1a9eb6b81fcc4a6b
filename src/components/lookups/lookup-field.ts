import { changes } from '../../data/changes';
import type { DataRecord } from '../../data/record';
import { isEmpty } from '../../foundation/values';
import { Store, type Params, type StoreClass, type StoreSettings } from '../../data/store';
import { device } from '../../device/device';
import { bindings, define, element, validation } from '../../foundation/component';
import { endOfTap } from '../../foundation/controls';
import { Field } from '../fields/field';
import { Form } from '../fields/form';
import { goOnTo } from '../fields/go-on-to';
import { replaceWhenTapped } from '../fields/replace-when-tapped';
import { stillSought } from '../fields/still-sought';
import { whenBack } from '../when-back';
import { Lookup, type LookupRules } from './lookup';
import { LookupList } from './lookup-list';
import './lookup-field.css';

/** A store, settings for the one that the field makes itself, or the name of a code list. */
export type StoreChoice = Store<any> | StoreSettings<any> | CodeListChoice | string | null;

/** A code list by its name, of which a filter may leave something out. */
export interface CodeListChoice extends StoreSettings<any> {
  readonly codeType?: string;
  /** Of a tree: whether the record above all others can be chosen. */
  readonly rootVisible?: boolean;
}

const LookupSettings = define(Field, {
  type: 'lookup_field',
  settings: {
    store: {} as StoreChoice,
    selection: null as DataRecord | null,
    displayField: 'text',
    /** Null: the chosen record itself is the value. */
    valueField: 'value' as string | null,
    /** What is shown for the selection; a form can keep it beside the value. */
    displayValue: '',
    /** How a row of the list looks, where the displayed text isn't enough. */
    pickerTpl: null as ((record: any) => unknown) | null,
    autoSelect: false,
    expanded: false,
    /** Floats above the page while its list is open; else the list opens in its place. */
    floatInput: true,
    /** False: the list is always open in its place. */
    collapsePicker: true,
    clearable: true,
    /** Shows what is wrong as soon as somebody has been in the field. */
    validateIfTouched: false,
  },
  events: {} as {
    before_select: [record: DataRecord];
    select: [records: readonly DataRecord[]];
    expanded: [];
    collapsed: [];
  },
  eConfig: { list: element(LookupList) },
  // It stands beside the box, and floats with it.
  eLayout: [],
});

/**
 * A field that finds its value in a list: what is typed searches the list, and a tap or Enter chooses. While the
 * list is open, field and list stand near the top of the screen, above the keyboard.
 */
export abstract class LookupField extends LookupSettings {
  static tag = 'div';
  static css = 'lookup';
  /** Where its records come from, unless it is given a store. */
  static source: StoreClass<any> = Store;
  /** Settings with which the list is asked, and the names under which they are sent. */
  static params: Readonly<Record<string, string>> = {};
  static bindings = bindings<LookupField>({
    list: {
      when: (me) => me.#isListWanted,
      store: (me) => me.getStore(),
      displayField: (me) => me.getDisplayField(),
      pickerTpl: (me) => me.getPickerTpl(),
    },
  });

  declare getStore: () => Store<any> | null;
  protected readonly lookup = this.keep(
    new Lookup(
      () => this.rules,
      () => this.#show(),
    ),
  );
  /** Holds the box and the list; open only while they float. */
  readonly #float = document.createElement('dialog');
  /** An open list on a page that another one has covered would keep everybody from tapping anything. */
  readonly #whenCovered = new ResizeObserver(() => {
    if (this.#float.open && !this.#float.checkVisibility()) this.collapse();
  });
  /** Stores that it made and ends. */
  readonly #own = new Set<Store<any>>();
  #unfollow = () => {};
  #isPressedBeside = false;
  /** Opening and closing move the keyboard's focus, which says nothing about the person. */
  protected isMoving = false;
  #wasOpened = false;
  /** Somebody may have been added elsewhere since its records came. */
  #isOld = false;
  /** What was typed is still to be chosen: its list came after the person had gone on, or several are called so. */
  #isUndecided = false;
  #isTyping = false;
  /** The keyboard has gone on before the list could answer what was typed. */
  #isLeaving = false;
  /** What the last chosen record is called. */
  #lastName = '';

  /** Most fields of a form are never opened: the list is made when it is first needed. */
  get #isListWanted(): boolean {
    this.reads.read('wasOpened');
    return this.#wasOpened || !this.getCollapsePicker();
  }

  protected abstract get rules(): LookupRules;

  protected override createControl() {
    const control = document.createElement('input');
    control.type = 'text';
    control.autocomplete = 'off';
    control.role = 'combobox';
    control.ariaAutoComplete = 'list';
    control.ariaExpanded = 'false';
    return control;
  }

  protected override ready() {
    super.ready();
    this.box.replaceWith(this.#float);
    this.#float.className = 'lookup-float';
    this.#float.role = 'group';
    // In Firefox, the Tab key would stop here before the field, and what is typed next would be lost.
    this.#float.tabIndex = -1;
    this.#float.prepend(this.box);
    const expand = this.addButton('angle-down', 'Open the list', () => this.onExpandTap());
    expand.classList.add('expand');
    expand.tabIndex = -1;
    expand.onpointerdown = (event) => event.preventDefault();
    this.#listen();
    this.follow(
      () => [this.getStore(), this.params] as const,
      ([store, params]) => store?.setParams(params),
    );
    // What the field began with comes from there.
    this.lookup.notePlace();
    // Once there is a list, that does it.
    this.keep(
      changes.follow(
        () => (this.getList() ? null : this.getStore()?.source),
        () => (this.#isOld = true),
      ),
    );
    // On another device, too, such as the phone at the customer's.
    whenBack(this, () => {
      const store = this.getStore();
      this.#isOld ||= !!store?.hasLoaded && !!store.source?.shows?.length;
    });
    this.#show();
    if (this.getExpanded()) this.updateExpanded(true);
  }

  updateList(list: LookupList | null) {
    if (!list) return;
    this.#float.append(list.el);
    this.control.setAttribute('aria-controls', list.id);
    list.setSelected(this.#marked);
    list.on('list_item_tap', (_list, record) => this.pick(record));
    list.on('selected_changed', () => this.#mark());
  }

  #listen() {
    const { control } = this;
    // On iPhones and iPads the list comes before anything is typed.
    const openAtOnce = () => void (device.info.platform === 'iOS' && this.expand());
    this.on('clearicontap', openAtOnce);
    control.oninput = () => this.#typed();
    control.onkeydown = (event) => this.#key(event);
    control.onclick = openAtOnce;
    replaceWhenTapped(this, () => this.#selectText());
    // The field moves under the finger that opens it: only a tap that begins beside it closes it.
    this.#float.onpointerdown = (event) => {
      this.#isPressedBeside = event.target === this.#float;
    };
    this.#float.onclick = (event) => {
      if (!this.#isPressedBeside || event.target !== this.#float) return;
      this.#putAway();
      // A finger only closes the list.
      if (event.pointerType === 'mouse') goOnTo(event);
    };
    this.#float.oncancel = (event) => {
      event.preventDefault();
      this.#cancel();
    };
  }

  get #kind() {
    return this.constructor as typeof LookupField;
  }

  /** What its store is asked with beside the typed text. */
  protected get params(): Params {
    const names = Object.entries(this.#kind.params);
    return Object.fromEntries(names.map(([setting, name]) => [name, this.readSetting(setting)]));
  }

  // --- the list

  protected makeStore(given: CodeListChoice): Store<any> | null {
    return new this.#kind.source(given);
  }

  applyStore(given: StoreChoice) {
    if (given === null || given instanceof Store) return given;
    const store = this.makeStore(typeof given === 'string' ? { codeType: given } : given);
    if (store) this.#own.add(store);
    return store;
  }

  updateStore(store: Store<any> | null, old?: Store<any> | null) {
    this.#unfollow();
    if (old && this.#own.delete(old)) old.end();
    this.#unfollow = store?.on('data_changed', () => this.onStoreRefresh()) ?? (() => {});
    this.lookup.refresh();
    this.#showList();
    // Another list may have what the one before hadn't, such as the states of another country.
    if (!this.#isUndecided && !this.#isLeaving) return;
    this.#undecide(false);
    void this.#leave();
  }

  protected onStoreRefresh() {
    this.lookup.refresh();
    this.#yieldText();
    this.#showList();
    // The marked row may stand elsewhere now.
    this.#mark();
  }

  // --- value and selection

  override updateValue(value: unknown, old?: unknown) {
    super.updateValue(value, old);
    // A record may keep less of it than was typed, and nothing as an empty text.
    const isEcho = this.#isTyping || (isEmpty(value) && isEmpty(this.lookup.value));
    if (isEcho) this.lookup.value = value;
    else if (value !== this.lookup.value) this.#takeGiven(() => this.lookup.show(value));
  }

  /**
   * Something comes from outside, such as a new customer's usual contact, while somebody may be in the field: what they are
   * typing stays, also once they have gone on before its answer, and what they are about to type takes its place.
   */
  #takeGiven(take: () => void) {
    const { text, isTyping } = this.lookup;
    take();
    // A form that is cleared takes it away.
    const isAwaited = this.#isLeaving && !isEmpty(this.lookup.value);
    const isMeant = isTyping && text && (this.getExpanded() || isAwaited);
    if (isMeant) this.lookup.type(text);
    else this.#yieldText();
    if (isMeant && !this.getExpanded()) void this.#leave();
  }

  /** To whoever is in the field already, and is about to type. */
  #yieldText() {
    if (document.activeElement === this.control && !this.isResting) this.#selectText();
  }

  updateDisplayValue() {
    this.#show();
  }

  /** Stands for a value that neither the list nor the form can name. */
  protected get nameless(): string {
    return '';
  }

  updateSelection(selection: DataRecord | null, _old?: DataRecord | null) {
    if (selection !== this.lookup.record) this.#takeGiven(() => this.lookup.choose(selection));
    this.fire('select', selection ? [selection] : []);
  }

  /** Takes over what the look-up has come to. */
  #show() {
    if (!this.isConfigured) return;
    const { text, value, record, isTyping } = this.lookup;
    if (!text) this.#undecide(false);
    const isWaiting = !record && !isEmpty(value);
    this.setValue(value ?? null);
    this.setSelection(record);
    if (!isWaiting) this.setDisplayValue((this.#lastName = this.lookup.displayOf(record)));
    // A form may know the name for a value whose list is still to come; that of the record before isn't it.
    const isOld = !this.isBound('displayValue') && this.getDisplayValue() === this.#lastName;
    const given = isOld ? '' : this.getDisplayValue();
    // The bare value is what to search for, and tells nobody who is meant.
    const isBare = isWaiting && !isTyping && (!text || text === String(value));
    const shown = (isBare && given) || text || (isBare ? this.nameless : '');
    if (this.control.value !== shown) this.control.value = shown;
    this.getList()?.setSelected(this.#marked);
    this.#showList();
  }

  /** Enter takes what the typed text finds, not what was chosen before. */
  get #marked(): DataRecord | null {
    return this.lookup.isTyping ? null : this.lookup.record;
  }

  /** Before anything has been searched for there is nothing to show; some lists come without that. */
  #showList() {
    const { isTyping, isLongEnough } = this.lookup;
    const { isRemote, minChars, allowCustomValue } = this.rules;
    const store = this.getStore();
    const isSearched = isTyping ? isLongEnough : !minChars;
    // That nothing is called so would tell people to take back a text of their own.
    const isOwnText = isTyping && allowCustomValue && !!store?.hasLoaded;
    this.getList()?.setHidden(!store?.count && (isOwnText || (isRemote && !isSearched)));
  }

  /** Chooses a record as a tap does; a listener of "before_select" may refuse. */
  pick(record: DataRecord) {
    if (!this.fire('before_select', record)) return;
    this.lookup.choose(record);
    this.collapse();
  }

  /** Sets what the list is asked with, such as a branch or a role. */
  setParams(params: Params | null) {
    this.getStore()?.setParams(params);
  }

  /** Searches for the typed text once more; then takes the record at that place, else the one with the value. */
  refreshFilterAndSelect(index?: number) {
    const take = () => {
      if (index !== undefined) this.select(index);
    };
    this.lookup.search();
    if (this.rules.isRemote) this.getStore()?.once('load', take);
    else take();
  }

  select(index: number) {
    this.setSelection(this.getStore()?.rows[index] ?? null);
  }

  /** What can't be chosen counts as nothing, unless it stands in the record that is changed here. */
  protected override get isEmpty(): boolean {
    return super.isEmpty || !(this.lookup.isKnown || this.#isKept);
  }

  get #isKept(): boolean {
    const name = this.getName();
    return !!name && this.lookup.isWhereItCame && !!this.up(Form)?.keepsCode(name);
  }

  /** The field still shows what has been withdrawn. */
  protected override get missingText() {
    return super.isEmpty ? super.missingText : 'No longer offered: please choose another';
  }

  protected override empty() {
    this.lookup.choose(null);
  }

  // --- typing

  #typed() {
    this.#undecide(false);
    this.#isTyping = true;
    try {
      this.lookup.type(this.control.value);
      // What a record makes of it comes back now.
      this.getValue();
    } finally {
      this.#isTyping = false;
    }
    // A browser that fills in an address does so without going there.
    if (document.activeElement !== this.control) void this.#leave().then(() => this.lookup.refresh());
    else if (this.lookup.isLongEnough) this.expand();
  }

  #key(event: KeyboardEvent) {
    // It chooses among the words of an input method, or ends one.
    if (event.keyCode === 229) return;
    const isOpen = this.getExpanded();
    const { key } = event;
    if (key === 'ArrowDown' && !isOpen) this.expand();
    else if (key === 'ArrowDown' || key === 'ArrowUp') void this.#step(key === 'ArrowDown' ? 1 : -1);
    else if ((key === 'ArrowRight' || key === 'ArrowLeft') && isOpen && !this.lookup.isTyping) {
      // The cursor moves where there is no branch to open or close.
      if (!this.getList()!.unfold(key === 'ArrowRight')) return;
    } else if (key === 'Escape' && isOpen) this.#cancel();
    else if (key === 'Enter' && isOpen) void this.#take();
    else {
      // The keyboard goes on to the next field.
      if (key === 'Tab') this.collapse();
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  }

  /** Among the rows that the typed text finds, also for whoever is faster than their answer. */
  async #step(by: 1 | -1) {
    const { lookup } = this;
    if (lookup.isTyping && lookup.isWaiting && !(await lookup.isAnswered())) return;
    if (this.getExpanded()) this.getList()?.step(by);
  }

  /** Chooses the marked row, else the first that the typed text finds; without one, a free text is taken as it is. */
  async #take() {
    const list = this.getList()!;
    const marked = list.getSelected();
    // A row that was marked before the answer may not be among those that are found.
    const isSeen = !this.lookup.isWaiting;
    if (marked && isSeen) return this.pick(marked);
    // Whoever goes on meanwhile has chosen all the same.
    if (!(await this.lookup.isAnswered()) || this.isEnded) return;
    const { allowCustomValue, anyMatch } = this.rules;
    // Whoever begins a name means that person; words of their own may stand in any row, as "Manager" does in "Plant manager".
    const areOwnWords = allowCustomValue && anyMatch;
    const found = list.getSelected() ?? this.lookup[areOwnWords ? 'typedInFull' : 'firstFound'];
    // The field shows no more than the name. Another Enter takes the one that they then see marked beside the others.
    if (found && this.lookup.hasNamesakes(found, isSeen)) list.setSelected(found);
    else if (found) this.pick(found);
    else if (allowCustomValue) this.collapse();
  }

  #mark() {
    const id = this.getList()?.markedId;
    if (id && this.getExpanded()) this.control.setAttribute('aria-activedescendant', id);
    else this.control.removeAttribute('aria-activedescendant');
  }

  protected override entered() {
    // The end of a tap would clear what is marked by then.
    if (!this.isMoving && !this.control.matches(':active')) this.#selectText();
  }

  /** What is typed next takes the place of the chosen record's text, also of one that only its form can name. */
  #selectText() {
    const { record, value, isTyping } = this.lookup;
    const isChosen = record || (!isEmpty(value) && !this.rules.allowCustomValue);
    if (isChosen && !isTyping) this.control.select();
  }

  protected override left() {
    if (!this.getExpanded() && !this.isMoving) void this.#leave();
  }

  /** What was chosen before stays, whatever has been typed. */
  #cancel() {
    this.lookup.leave();
    this.collapse();
  }

  /** Whoever types a number that they know is faster than the server. A text of their own is one already. */
  get #isSought() {
    const { text, isTyping, isLongEnough, isWaiting, hasFailed } = this.lookup;
    if (!text.trim() || !isTyping || !isLongEnough || this.rules.allowCustomValue) return false;
    return isWaiting || hasFailed || this.#isUndecided;
  }

  override get hitch() {
    return this.#isSought || this.lookup.isOfOtherList ? stillSought : '';
  }

  /** Where no answer came, whoever wants to save asks once more. */
  override unanswered() {
    const result = super.unanswered();
    const { isTyping, isWaiting } = this.lookup;
    if (result.valid || isWaiting) return result;
    if (this.#isUndecided) {
      const errors = [this.#toBeChosen];
      this.showErrors(errors);
      // Named beside other fields that are missing: no county can be found before its state is chosen.
      return validation(this.getRequired() && this.isEmpty ? this.missing().required : [], errors);
    }
    this.#fill();
    if (!isTyping) return result;
    this.lookup.search();
    void this.#leave();
    return result;
  }

  get #toBeChosen() {
    return `Please choose “${this.lookup.text}” from its list.`;
  }

  #undecide(isUndecided: boolean) {
    if (this.#isUndecided) this.showErrors([]);
    this.#isUndecided = isUndecided;
  }

  async #leave() {
    const { lookup } = this;
    const { text } = lookup;
    // A browser that fills in a form hasn't opened the list.
    if (lookup.isTyping) this.#fill();
    const isSought = this.#isSought;
    if (isSought) {
      this.#isLeaving = true;
      await lookup.isAnswered();
      this.#isLeaving = false;
      if (this.isEnded || this.getExpanded() || lookup.text !== text || this.#isSought) return;
      // A browser that fills in a form leaves twice: the first time has chosen it.
      if (!lookup.isTyping) return;
    }
    const { typedInFull, firstByItself } = lookup;
    // Where nothing stands, a mistyped name would be missing unnoticed. Some lists choose by themselves once they are here.
    const isBegun = lookup.isOpen && lookup.isLongEnough && !this.rules.autoSelect;
    const isMeant = isBegun || (isSought ? !!lookup.firstFound : lookup.isAmbiguous);
    this.#undecide(!typedInFull && !firstByItself && isMeant);
    if (this.#isUndecided) return this.#askToChoose();
    if (typedInFull) this.pick(typedInFull);
    lookup.leave();
    if (!this.getValidateIfTouched()) return;
    // What it says moves the rest of the page, also what is just being clicked.
    await endOfTap();
    if (!this.isEnded) this.validate();
  }

  /** At once: fields that depend on it have nothing to offer until then. */
  async #askToChoose() {
    // Whoever goes on into a list that stays open is about to choose.
    if (!this.getCollapsePicker()) return;
    // Others may show the same list, such as the people of a customer.
    this.lookup.endSearch();
    await endOfTap();
    if (this.#isUndecided && !this.isEnded) this.showErrors([this.#toBeChosen]);
  }

  // --- opening

  expand() {
    if (!this.getReadOnly() && !this.getDisabled()) this.setExpanded(true);
  }

  collapse() {
    this.setExpanded(false);
  }

  togglePicker() {
    if (this.getExpanded()) this.#putAway();
    else this.expand();
  }

  /** By a tap. Codes may be as short as one letter, with which a search has only begun. */
  #putAway() {
    if (this.lookup.text.trim().length === 1) this.#cancel();
    else this.collapse();
  }

  protected onExpandTap() {
    this.togglePicker();
    if (this.getExpanded()) this.#selectText();
  }

  updateExpanded(expanded: boolean) {
    if (!this.isConfigured) return;
    this.isMoving = true;
    if (expanded) this.#open();
    else this.#close();
    this.isMoving = false;
    this.control.ariaExpanded = String(expanded);
    this.#mark();
    this.fire(expanded ? 'expanded' : 'collapsed');
  }

  /** A list that should be here already, and didn't come, is asked for again, and so is one that has changed since. */
  #fill() {
    const store = this.getStore();
    if (this.rules.isRemote || !store || store.isLoading) return;
    if (!store.hasLoaded) void store.load();
    // One that was given is kept up to date by whoever made it.
    else if (this.#isOld && this.#own.has(store)) void store.renew();
    this.#isOld = false;
  }

  #open() {
    const { el } = this;
    this.#fill();
    this.#undecide(false);
    // What was typed before is looked for again.
    if (this.lookup.isTyping && !this.rules.isRemote) this.lookup.search();
    this.#wasOpened = true;
    this.reads.changed('wasOpened');
    this.#showList();
    if (this.getFloatInput() && this.getCollapsePicker()) {
      // Its place in the form stays free.
      el.style.blockSize = `${el.offsetHeight}px`;
      this.#float.style.setProperty('--own-width', `${this.#float.offsetWidth}px`);
      this.#float.role = 'dialog';
      this.#float.ariaLabel = this.getLabel() || this.getPlaceholder();
      // Once closed, it gives the keyboard back to whoever has it now: the arrow is tapped also from another field.
      this.control.focus({ preventScroll: true });
      this.#float.showModal();
      this.#whenCovered.observe(this.#float);
    }
    el.classList.add('expanded');
    this.control.focus();
    this.getList()!.scrollToSelected();
  }

  #close() {
    this.el.classList.remove('expanded');
    this.#whenCovered.disconnect();
    if (this.#float.open) this.#float.close();
    this.#float.role = 'group';
    this.el.style.blockSize = '';
    this.rest();
    this.getList()!.setSelected(this.#marked);
    void this.#leave();
  }

  updateCollapsePicker(collapse: boolean) {
    this.el.classList.toggle('unfolded', !collapse);
  }

  override end() {
    if (this.isEnded) return;
    this.#unfollow();
    for (const store of this.#own) store.end();
    this.#whenCovered.disconnect();
    if (this.#float.open) this.#float.close();
    super.end();
  }
}
