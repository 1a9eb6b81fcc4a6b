import { Observable } from '../events';
import { isTracking, peek, Reads, report, Watch } from '../reactive';
import { isPlainObject } from '../values';
import {
  Bound,
  BoundField,
  ElementConfig,
  mergeSettings,
  type FieldHolder,
  type Given,
  type Kind,
} from './configs';
import { planOf, type AnyRules, type Declared, type Rule, type Stepped } from './plan';
import { kindNamed, whenLoaded } from './registry';

/** Where a value goes that was changed at this end of a two-way binding. */
interface WayBack {
  isOpen(): boolean;
  write(value: unknown): void;
}

/** Bindings of one component, made only for those that have some. */
interface Following {
  /** Not started yet. */
  readonly waiting: Map<string, Rule>;
  readonly watches: Map<string, Watch<any>>;
  readonly back: Map<string, WayBack>;
}

/** The settings before they are applied: nothing can be set. */
const notYet: Record<string, unknown> = Object.freeze(Object.create(null));

/**
 * What every component is: settings with their steps, named elements that it owns, bindings, events, and an
 * end that ends all of it. Creating one has an order: the object and its fields; its owner and place; the
 * settings, each applied when first read; the elements; `ready`.
 */
export class Base extends Observable {
  declare readonly $settings: {};
  declare readonly $elements: {};
  declare readonly $events: { end: [] };
  static declared: Declared = { type: 'base', own: {}, elements: {}, above: null };
  static bindings: AnyRules = {};
  /** Created and not ended, in the whole application. */
  static live = 0;

  isEnded = false;
  /** Belongs to the component that declares it; anything else belongs to the container that shows it. */
  isElement = false;
  protected isConfigured = false;
  #owner: Base | null = null;
  #parent: Base | null = null;
  #given: Record<string, unknown> | null = null;
  /** By name; undefined until a setting has been applied. Settings without anything to do are the class's. */
  #values: Record<string, unknown> = notYet;
  #following: Following | null = null;
  /** Who reads what: a setting by its name, and whatever else a class tells about. */
  protected readonly reads = new Reads();
  #kept: (() => void)[] | null = null;
  /** Elements whose class is still to come, and how to stop waiting for it. */
  #awaited: Map<string, () => void> | null = null;

  get componentKind() {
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

  /** The container that shows it, also one that it floats above. */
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
    for (let kind = this.componentKind; kind.declared; kind = Object.getPrototypeOf(kind))
      if (kind.declared.type === type) return true;
    return false;
  }

  configureWith(given: Record<string, unknown>, owner: Base | null): this {
    Base.live++;
    this.#owner = owner;
    this.#given = given;
    const plan = planOf(this.componentKind);
    this.#values = Object.create(plan.defaults);
    for (const [name, rule] of plan.rules) {
      const own = given[name];
      const isOverruled = own !== undefined && !(own && plan.settings.get(name)!.element);
      if (!isOverruled) this.#bindings().waiting.set(name, rule);
    }
    for (const name in given) {
      this.#values[name] = undefined;
      if (given[name] instanceof Bound) this.#bindings().waiting.set(name, given[name]);
    }
    for (const { name } of plan.first) this.#apply(name);
    for (const name in given) if (!plan.settings.get(name)?.element) this.#apply(name);
    for (const { name } of plan.elements) this.#apply(name);
    this.isConfigured = true;
    this.ready();
    return this;
  }

  /** Everything is set and built; the place to start what lives as long as the component. */
  protected ready() {}

  /** Ends with the component: a listener, a timer, a store, a panel. After the end, at once. */
  keep<T extends { end(): void } | (() => void)>(it: T): T {
    const stop = typeof it === 'function' ? (it as () => void) : () => it.end();
    if (this.isEnded) stop();
    else (this.#kept ??= []).push(stop);
    return it;
  }

  /** Follows what `get` reads for as long as the component lives. */
  follow<T>(get: () => T, deliver: (value: T) => void) {
    return this.keep(new Watch(get, deliver).start());
  }

  /** Tells when what `get` reads has become another value. */
  followChange<T>(get: () => T, changed: (now: T, before: T) => void) {
    let before = peek(get);
    return this.follow(get, (now) => {
      if (now === before) return;
      const last = before;
      before = now;
      changed(now, last);
    });
  }

  // --- settings

  /** A setting's value, applied now when it hasn't been yet. */
  readSetting(name: string): any {
    if (isTracking()) this.reads.read(name);
    const watch = this.#following?.watches.get(name);
    if (watch?.isDue) watch.settle();
    const value = this.#values[name];
    return value === undefined ? this.#apply(name) : value;
  }

  /** Sets a value, or a binding that takes the place of the one before. */
  writeSetting(name: string, value: unknown) {
    if (this.isEnded) return;
    if (value instanceof Bound) {
      this.#follow(name, value);
      return;
    }
    // While its owner is being created, the declared value isn't needed any more; a binding is.
    if (this.isConfigured || this.#following?.waiting.has(name)) this.#apply(name);
    this.#write(this.#setting(name), value);
  }

  #setting(name: string): Stepped {
    const setting = planOf(this.componentKind).settings.get(name);
    if (!setting) throw new Error(`${this.componentKind.declared.type} has no setting "${name}"`);
    return setting;
  }

  /** Gives a setting its first value: what is bound, given or declared. Meanwhile it is null. */
  #apply(name: string): unknown {
    const values = this.#values;
    if (values[name] !== undefined) return values[name];
    const setting = this.#setting(name);
    if (!this.#given) {
      const { type } = this.componentKind.declared;
      throw new Error(
        `${type}: "${name}" was read before the settings were applied (in a field or constructor)`,
      );
    }
    const { element, initial } = setting;
    const given = this.#given[name];
    const isGiven = given !== undefined && !(given instanceof Bound);
    const value = isGiven ? given : element ? initial !== null && initial !== false : initial;
    if (this.isEnded) return element ? null : (value ?? null);
    values[name] = null;
    const rule = this.#following?.waiting.get(name);
    const hasCome = !!rule && this.#follow(name, rule);
    if (!hasCome && value != null) this.#write(setting, value);
    return values[name];
  }

  #write(setting: Stepped, value: unknown) {
    if (isTracking()) {
      peek(() => this.#write(setting, value));
      return;
    }
    const { name, element } = setting;
    const current = this.#values[name] ?? null;
    // A step hears of the value before only when there was one.
    const old = current ?? undefined;
    if (setting.apply) value = setting.apply.call(this, value, old);
    if (value === undefined) return;
    if (element) value = this.#build(setting, value, current as Base | null);
    const back = this.isConfigured ? this.#following?.back.get(name) : undefined;
    if (back && !back.isOpen()) return;
    this.#values[name] = value;
    if (value === current) return;
    if (element) this.placeElement(name, value as Base | null);
    setting.update?.call(this, value, old);
    this.fireAny(setting.event, [value, old]);
    back?.write(value);
    this.reads.changed(name);
  }

  // --- bindings

  /** Whether a setting follows something, such as a field of a record. */
  isBound(name: string): boolean {
    return !!this.#following && (this.#following.watches.has(name) || this.#following.waiting.has(name));
  }

  #bindings(): Following {
    return (this.#following ??= { waiting: new Map(), watches: new Map(), back: new Map() });
  }

  /** Starts a binding, which takes the place of the one before, and answers whether it brought a value. */
  #follow(name: string, rule: Rule): boolean {
    const { waiting, watches, back } = this.#bindings();
    const setting = this.#setting(name);
    const get = rule instanceof Bound ? rule.get : rule;
    const set = rule instanceof Bound ? rule.set : undefined;
    const field = rule instanceof BoundField ? rule : null;
    let shown: FieldHolder<any> | null | undefined;
    let hasCome = false;
    let isArriving = false;
    const workOut = () => {
      if (!field) return get(this);
      shown = field.holder(this);
      return shown?.get(field.name);
    };
    const deliver = (value: unknown) => {
      if (value === undefined) {
        // At first, what was given or declared comes next.
        if (!setting.element && !hasCome && !this.isConfigured) return;
        value = setting.element ? null : (setting.initial ?? null);
      }
      hasCome = true;
      isArriving = true;
      try {
        this.#write(setting, value);
      } finally {
        isArriving = false;
      }
    };
    waiting.delete(name);
    watches.get(name)?.end();
    back.delete(name);
    if (field) {
      back.set(name, {
        isOpen: () => isArriving || !!shown,
        write: (value) => isArriving || shown!.set(field.name, value),
      });
    } else if (set) {
      back.set(name, { isOpen: () => true, write: (value) => isArriving || set(value, this) });
    }
    const watch = new Watch(workOut, deliver);
    watches.set(name, watch);
    watch.start();
    return hasCome;
  }

  // --- elements

  /** The component that will show an element: containers answer by their layout. */
  protected parentForElement(_name: string): Base | null {
    return null;
  }

  /** Puts a new element where the layout wants it. */
  protected placeElement(_name: string, _it: Base | null) {}

  /** Lets go of a component that it shows, without ending it. */
  releaseItem(_item: Base) {}

  /** Called before an element that others stand in is ended, so that they can move. */
  protected vacateElement(_name: string, _it: Base) {}

  #build(setting: Stepped, value: any, current: Base | null): Base | null {
    const { name } = setting;
    const live = current && !current.isEnded ? current : null;
    this.#stopAwaiting(name);
    if (value === live || (value === true && live)) return live;
    const replace = () => {
      if (!live) return;
      this.vacateElement(name, live);
      live.end();
    };
    if (value === null || value === false) {
      replace();
      return null;
    }
    if (value instanceof Base) {
      replace();
      value.isElement = true;
      value.owner = this;
      return value;
    }
    const wanted = this.#wanted(setting, value);
    const kind = typeof wanted.kind === 'string' ? kindNamed(wanted.kind) : wanted.kind;
    if (!kind) {
      this.#await(name, wanted.kind as string, value);
      return live;
    }
    if (live && live.componentKind === (kind as unknown)) {
      const changes = settingsOf(value);
      for (const each in changes) live.writeSetting(each, changes[each]);
      return live;
    }
    replace();
    const parent = this.parentForElement(name);
    const made: Base = new kind();
    // Known to its owner before it is configured: its bindings may lead back here.
    this.#values[name] = made;
    made.#parent = parent;
    made.isElement = true;
    return made.configureWith(this.#givenTo(made, setting, wanted, value), this);
  }

  /** The declared element, with what the creator said and the new value laid over it. */
  #wanted(setting: Stepped, value: any): ElementConfig<any> {
    const given = this.#given![setting.name];
    const declared = settingsOf(given) ? mergeSettings(setting.element, given) : setting.element;
    return value === true || value === given ? declared : mergeSettings(declared, value);
  }

  /** Its settings as far as its class has them, and what this class binds unless somebody nearer said more. */
  #givenTo(made: Base, setting: Stepped, { given }: ElementConfig<any>, value: unknown) {
    const { settings } = planOf(made.componentKind);
    const result: Record<string, unknown> = {};
    for (const each in given) if (settings.has(each)) result[each] = (given as Record<string, unknown>)[each];
    if (!setting.elementRules.length) return result;
    const nearer = { ...settingsOf(this.#given![setting.name]), ...settingsOf(value) };
    for (const [each, rule] of setting.elementRules) {
      if (each in nearer) continue;
      const bound = rule instanceof Bound ? rule.for(this) : new Bound(() => rule(this));
      const said = result[each];
      const joins = settings.get(each)?.element && settingsOf(said);
      result[each] = joins ? new Bound(() => laidOver(said, bound.get(this)), bound.set) : bound;
    }
    return result;
  }

  /** Builds the element when its package brings the class, unless it has been set to something else meanwhile. */
  #await(name: string, type: string, value: unknown) {
    const stop = whenLoaded(type, () => this.writeSetting(name, value));
    (this.#awaited ??= new Map()).set(name, stop);
  }

  #stopAwaiting(name: string) {
    this.#awaited?.get(name)?.();
    this.#awaited?.delete(name);
  }

  end() {
    if (this.isEnded) return;
    this.isEnded = true;
    if (this.#given) Base.live--;
    this.fireAny('end', []);
    for (const watch of this.#following?.watches.values() ?? []) watch.end();
    for (const stop of this.#awaited?.values() ?? []) stop();
    for (const stop of this.#kept?.reverse() ?? []) {
      try {
        stop();
      } catch (error) {
        report(error);
      }
    }
    for (const { name } of planOf(this.componentKind).elements) (this.#values[name] as Base | null)?.end();
    this.#following = null;
    this.#awaited = null;
    this.#kept = null;
    this.#owner = null;
    this.forgetListeners();
  }
}

/** The settings that an element's value names; null for values that name none. */
const settingsOf = (value: unknown): Record<string, unknown> | null =>
  value instanceof ElementConfig ? value.given : isPlainObject(value) ? value : null;

/** What a binding says about an element joins what was declared of it. */
const laidOver = (said: unknown, value: unknown) =>
  value === true ? said : isPlainObject(value) ? mergeSettings(said, value) : value;

export function create<T extends Base>(
  kind: Kind<T>,
  given: Given<T['$settings']> = {},
  owner: Base | null = null,
): T {
  // A binding that makes one follows what it was given, not what it reads to build itself.
  return peek(() => new kind().configureWith(given as Record<string, unknown>, owner));
}
