import { Observable } from '../events';
import { peek, Reads, Watch } from '../reactive';
import {
  Bound,
  BoundField,
  ElementConfig,
  isPlain,
  mergeSettings,
  type FieldHolder,
  type Kind,
} from './configs';
import { kindNamed, loadKind } from './registry';

/** One setting of a class, with what its subclass may have changed. */
export interface Setting {
  readonly name: string;
  /** The steps' names on the class: `applyText` may change or refuse a value, `updateText` acts on the new one. */
  readonly apply: string;
  readonly update: string;
  /** Fired after each change, as in "text_changed", with the component, the new value and the one before. */
  readonly event: string;
  readonly initial: unknown;
  /** What the element is built from; null for a plain setting. */
  readonly element: ElementConfig<any> | null;
}

export interface Declared {
  readonly type: string;
  /** What this class itself declares, without what it inherits. */
  readonly own: Record<string, unknown>;
  readonly settings: Map<string, Setting>;
}

type Rule = ((me: any) => unknown) | Bound<any, any>;
export type AnyRules = Record<string, Rule | Record<string, Rule>>;

const isRule = (value: unknown): value is Rule => typeof value === 'function' || value instanceof Bound;

/** What creating one component of a class has to touch; everything else costs nothing. */
interface Plan {
  readonly rules: readonly (readonly [string, Rule])[];
  readonly settings: readonly string[];
  readonly elements: ReadonlySet<string>;
}

const plans = new WeakMap<object, Plan>();
const rulesByClass = new WeakMap<object, AnyRules>();

/** A subclass's plain value ends the binding that it inherits for the same setting. */
function withoutOverruled(rules: AnyRules, own: Record<string, unknown>): AnyRules {
  const left = { ...rules };
  for (const [name, value] of Object.entries(own)) {
    const rule = left[name];
    const settings = value instanceof ElementConfig ? value.given : isPlain(value) ? value : null;
    if (!settings) delete left[name];
    else if (isPlain(rule)) {
      const inner = { ...(rule as Record<string, Rule>) };
      for (const each of Object.keys(settings)) delete inner[each];
      left[name] = inner;
    }
  }
  return left;
}

function rulesOf(kind: typeof Base): AnyRules {
  const known = rulesByClass.get(kind);
  if (known) return known;
  const parent = Object.getPrototypeOf(kind) as typeof Base;
  let rules: AnyRules = parent.declared ? rulesOf(parent) : {};
  if (Object.hasOwn(kind, 'declared')) rules = withoutOverruled(rules, kind.declared.own);
  if (Object.hasOwn(kind, 'bindings')) rules = mergeSettings(rules, kind.bindings) as AnyRules;
  rulesByClass.set(kind, rules);
  return rules;
}

function planOf(kind: typeof Base): Plan {
  const known = plans.get(kind);
  if (known) return known;
  const all = [...kind.declared.settings.values()];
  const rules = rulesOf(kind);
  const steps = kind.prototype as unknown as Record<string, unknown>;
  const wholeRules: [string, Rule][] = [];
  for (const [name, rule] of Object.entries(rules)) {
    if (isRule(rule)) wholeRules.push([name, rule]);
    else if (rule.when) {
      const when = rule.when as (me: unknown) => unknown;
      wholeRules.push([name, (me) => !!when(me)]);
    }
  }
  const hasWork = (each: Setting) =>
    name(rules, each) || (each.initial != null && !!(steps[each.apply] || steps[each.update]));
  const plan: Plan = {
    rules: wholeRules,
    settings: all.filter((each) => !each.element && hasWork(each)).map((each) => each.name),
    elements: new Set(all.filter((each) => each.element).map((each) => each.name)),
  };
  plans.set(kind, plan);
  return plan;
}

const name = (rules: AnyRules, each: Setting) => !!rules[each.name];

/** Values by name without any inherited ones; quicker to fill than `Object.create(null)`. */
const Values = function () {} as unknown as new () => Record<string, unknown>;
Values.prototype = Object.create(null);

/** Bindings of one component, made only for those that have some. */
interface Following {
  readonly waiting: Map<string, Rule>;
  readonly watches: Map<string, Watch<any>>;
  /** Two-way bindings: where a changed value goes. */
  readonly back: Map<string, (value: unknown) => void>;
}

/**
 * What every component is: settings with their steps, named elements that it owns, bindings, events, and an
 * end that ends all of it. Creating one has an order: the object and its fields; its owner and place; the
 * settings, each applied when first read; the elements; `ready`.
 */
export class Base extends Observable {
  declare readonly $settings: {};
  declare readonly $elements: {};
  static declared: Declared = { type: 'base', own: {}, settings: new Map() };
  static bindings: AnyRules = {};
  /** Created and not ended, in the whole application. */
  static live = 0;

  isEnded = false;
  protected isConfigured = false;
  #owner: Base | null = null;
  #parent: Base | null = null;
  #given: Record<string, unknown> | null = null;
  #values: Record<string, unknown> = new Values();
  #following: Following | null = null;
  /** Who reads what: a setting by its name, and whatever else a class tells about. */
  protected readonly reads = new Reads();
  #kept: (() => void)[] | null = null;
  /** Values of elements whose class is still being loaded. */
  #awaited: Map<string, unknown> | null = null;

  get kind() {
    return this.constructor as typeof Base;
  }

  /** Who made it and will end it. */
  get owner(): Base | null {
    this.reads.read('owner');
    return this.#owner;
  }
  set owner(owner: Base | null) {
    this.#owner = owner;
    this.reads.changed('owner');
  }

  /** The container that shows it; a floated panel has none. */
  get parent(): Base | null {
    this.reads.read('parent');
    return this.#parent;
  }
  set parent(parent: Base | null) {
    if (parent === this.#parent) return;
    this.#parent = parent;
    this.reads.changed('parent');
  }

  /** The nearest component of a kind above this one, also one that comes later. */
  up<T extends Base>(kind: abstract new () => T): T | null {
    for (let each = this.parent ?? this.owner; each; each = each.parent ?? each.owner)
      if (each instanceof kind) return each as T;
    return null;
  }

  /** The same by type name, for whoever can't import the class above it. */
  upTo(type: string): Base | null {
    for (let each = this.parent ?? this.owner; each; each = each.parent ?? each.owner)
      if (each.isOfType(type)) return each;
    return null;
  }

  isOfType(type: string): boolean {
    for (let kind = this.kind; kind.declared; kind = Object.getPrototypeOf(kind))
      if (kind.declared.type === type) return true;
    return false;
  }

  configure(given: Record<string, unknown>, owner: Base | null): this {
    Base.live++;
    this.#owner = owner;
    this.#given = given;
    const plan = planOf(this.kind);
    for (const [name, rule] of plan.rules) {
      const own = given[name];
      const isOverruled = own !== undefined && !(own && plan.elements.has(name));
      if (!isOverruled) this.#bindings().waiting.set(name, rule);
    }
    for (const name in given)
      if (given[name] instanceof Bound) this.#bindings().waiting.set(name, given[name]);
    for (const name of plan.settings) this.read(name);
    for (const name in given) if (!plan.elements.has(name)) this.read(name);
    for (const name of plan.elements) this.read(name);
    this.isConfigured = true;
    this.ready();
    return this;
  }

  /** Everything is set and built; the place to start what lives as long as the component. */
  protected ready() {}

  /** Ends with the component: a listener, a timer, a store, a panel. */
  keep<T extends { end(): void } | (() => void)>(it: T): T {
    if (this.isEnded) throw new Error(`${this.kind.declared.type}: nothing can be kept after the end`);
    (this.#kept ??= []).push(typeof it === 'function' ? (it as () => void) : () => it.end());
    return it;
  }

  /** Follows what `get` reads for as long as the component lives. */
  follow<T>(get: () => T, deliver: (value: T) => void) {
    return this.keep(new Watch(get, deliver).start());
  }

  /** A setting's value, applied now when it hasn't been yet. */
  read(name: string): any {
    if (!this.#given) {
      const type = this.kind.declared.type;
      throw new Error(
        `${type}: "${name}" was read before the settings were applied (in a field or constructor)`,
      );
    }
    this.reads.read(name);
    if (name in this.#values) {
      const watch = this.#following?.watches.get(name);
      if (watch?.isDue) watch.settle();
      return this.#values[name];
    }
    return this.#readFirst(this.#setting(name));
  }

  #setting(name: string): Setting {
    const setting = this.kind.declared.settings.get(name);
    if (!setting) throw new Error(`${this.kind.declared.type} has no setting "${name}"`);
    return setting;
  }

  #readFirst(setting: Setting): any {
    const { name } = setting;
    this.#values[name] = setting.element ? null : undefined;
    const rule = this.#following?.waiting.get(name);
    if (rule) {
      this.#following!.waiting.delete(name);
      if (this.#follow(name, rule)) return this.#values[name] ?? null;
    }
    const given = this.#given![name];
    const isGiven = given !== undefined && !(given instanceof Bound);
    const value = isGiven ? given : setting.element ? isDeclaredOn(setting) : setting.initial;
    if (value == null) this.#values[name] = null;
    else peek(() => this.#write(setting, value));
    return this.#values[name] ?? null;
  }

  #bindings(): Following {
    return (this.#following ??= { waiting: new Map(), watches: new Map(), back: new Map() });
  }

  /** Starts a binding and answers whether it brought a value; it takes the place of the one before. */
  #follow(name: string, rule: Rule): boolean {
    const { watches, back } = this.#bindings();
    const get = rule instanceof Bound ? rule.get : rule;
    const holder = rule instanceof BoundField ? rule.holder : null;
    let shown: FieldHolder<any> | null | undefined;
    let hasCome = false;
    let isArriving = false;
    const workOut = () => {
      if (!holder) return get(this);
      shown = holder(this);
      return shown?.get((rule as BoundField<any>).name);
    };
    const deliver = (value: unknown) => {
      if (value === undefined) {
        if (!hasCome && !this.isConfigured) return;
        const setting = this.#setting(name);
        value = setting.element ? null : (setting.initial ?? null);
      }
      hasCome = true;
      isArriving = true;
      try {
        this.put(name, value);
      } finally {
        isArriving = false;
      }
    };
    watches.get(name)?.end();
    back.delete(name);
    const watch = new Watch(workOut, deliver);
    watches.set(name, watch);
    watch.start();
    const set = rule instanceof Bound ? rule.set : undefined;
    if (holder || set) {
      back.set(name, (value) => {
        if (isArriving) return;
        if (holder) shown?.set((rule as BoundField<any>).name, value);
        else set!(value, this);
      });
    }
    return hasCome;
  }

  /** Sets a value, or a binding that takes the place of the one before. */
  put(name: string, value: unknown) {
    if (value instanceof Bound) {
      this.#follow(name, value);
      return;
    }
    const setting = this.#setting(name);
    if (!(name in this.#values)) this.#values[name] = setting.element ? null : undefined;
    peek(() => this.#write(setting, value));
  }

  #write(setting: Setting, value: unknown) {
    const { name, element } = setting;
    const steps = this as unknown as Record<string, ((value: unknown, old: unknown) => unknown) | undefined>;
    const current = this.#values[name];
    if (steps[setting.apply]) value = steps[setting.apply]!(value, current);
    if (value === undefined) return;
    this.#awaited?.delete(name);
    if (element) value = this.#build(setting, value, current as Base | null);
    if (value === current) return;
    this.#values[name] = value;
    if (element) this.place(name, value as Base | null);
    steps[setting.update]?.(value, current);
    this.fire(setting.event, this, value, current);
    this.#following?.back.get(name)?.(value);
    this.reads.changed(name);
  }

  /** The component that will show an element: containers answer by their layout. */
  protected parentFor(_name: string): Base | null {
    return null;
  }

  /** Puts a new element where the layout wants it. */
  protected place(_name: string, _it: Base | null) {}

  /** Lets go of a component that it shows, without ending it. */
  take(_item: Base) {}

  /** Called before an element that others stand in is ended, so that they can move. */
  protected clear(_name: string, _it: Base) {}

  #build(setting: Setting, value: any, current: Base | null): Base | null {
    const { name } = setting;
    const live = current && !current.isEnded ? current : null;
    const replace = () => {
      if (!live) return;
      this.clear(name, live);
      live.end();
    };
    if (value == null || value === false) {
      replace();
      return null;
    }
    if (value instanceof Base) {
      if (live !== value) replace();
      return value;
    }
    if (value === true && live) return live;
    const wanted = this.#wanted(setting, value);
    const kind = typeof wanted.kind === 'string' ? kindNamed(wanted.kind) : wanted.kind;
    if (!kind) {
      this.#await(name, wanted.kind as string, value);
      return live;
    }
    if (live && live.kind === (kind as unknown)) {
      const changes = value instanceof ElementConfig ? value.given : value;
      for (const each in changes) live.put(each, changes[each]);
      return live;
    }
    replace();
    const parent = this.parentFor(name);
    const made = new kind();
    // Known to its owner before it is configured: its bindings may lead back here.
    this.#values[name] = made;
    made.parent = parent;
    return made.configure({ ...wanted.given, ...this.#elementRules(name) }, this);
  }

  /** Builds the element when its package has arrived, unless it has been set to something else meanwhile. */
  #await(name: string, type: string, value: unknown) {
    (this.#awaited ??= new Map()).set(name, value);
    void loadKind(type).then((kind) => {
      if (kind && !this.isEnded && this.#awaited?.has(name) && this.#awaited.get(name) === value) {
        this.put(name, value);
      }
    });
  }

  /** The declared element, with what the creator said and the new value laid over it. */
  #wanted(setting: Setting, value: any): ElementConfig<any> {
    const given = this.#given![setting.name];
    const isSettings = isPlain(given) || given instanceof ElementConfig;
    const declared = isSettings ? mergeSettings(setting.element, given) : setting.element;
    return value === true || value === given ? declared : mergeSettings(declared, value);
  }

  #elementRules(name: string): Record<string, Bound<unknown>> {
    const rules = rulesOf(this.kind)[name];
    const bindings: Record<string, Bound<unknown>> = {};
    if (!isPlain(rules)) return bindings;
    for (const [each, rule] of Object.entries(rules as Record<string, Rule>)) {
      if (each === 'when') continue;
      bindings[each] = rule instanceof Bound ? rule.for(this) : new Bound(() => rule(this));
    }
    return bindings;
  }

  end() {
    if (this.isEnded) return;
    this.isEnded = true;
    if (this.#given) Base.live--;
    this.fire('end', this);
    for (const watch of this.#following?.watches.values() ?? []) watch.end();
    for (const stop of this.#kept?.reverse() ?? []) stop();
    for (const each of planOf(this.kind).elements) (this.#values[each] as Base | null)?.end();
    this.#following = null;
    this.#kept = null;
    this.#owner = null;
    this.forgetListeners();
  }
}

const isDeclaredOn = (setting: Setting) => setting.initial !== null && setting.initial !== false;

export function create<T extends Base>(
  kind: Kind<T>,
  given: Partial<Record<string, unknown>> | T['$settings'] = {},
  owner: Base | null = null,
): T {
  return new kind().configure(given as Record<string, unknown>, owner);
}
