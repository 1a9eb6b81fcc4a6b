import { isPlainObject } from '../values';
import type { Base } from './base';
import { Bound, ElementConfig, mergeSettings } from './configs';
import { namesOf, settingOfStep } from './setting-names';

export interface Declared {
  readonly type: string;
  /** The first values of what this class itself declares, without what it inherits. */
  readonly own: Readonly<Record<string, unknown>>;
  /** Those of them that are elements. */
  readonly elements: object;
  /** What the class above declares. */
  readonly above: Declared | null;
}

export type Rule = ((me: any) => unknown) | Bound<any, any>;
export type AnyRules = Record<string, Rule | Record<string, Rule>>;

type Step = (value: unknown, old: unknown) => unknown;

/** A setting with the steps that this class has for it. */
export interface Stepped {
  readonly name: string;
  readonly apply: Step | undefined;
  readonly update: Step | undefined;
  readonly event: string;
  readonly initial: unknown;
  /** What the element is built from; null for a plain setting. */
  readonly element: ElementConfig<any> | null;
  /** What the whole setting follows; for an element, whether it exists. */
  readonly rule: Rule | null;
  /** What the class says about the element's own settings. */
  readonly elementRules: readonly (readonly [string, Rule])[];
}

/** What creating one component of a class has to touch; everything else costs nothing. */
export interface Plan {
  readonly settings: ReadonlyMap<string, Stepped>;
  /** Bindings of whole settings; for an element, whether it exists. */
  readonly rules: readonly (readonly [string, Rule])[];
  /** First values of the plain settings that have nothing to do at the start. */
  readonly defaults: Readonly<Record<string, unknown>>;
  /** The other plain settings. */
  readonly first: readonly Stepped[];
  readonly elements: readonly Stepped[];
}

const plans = new WeakMap<object, Plan>();
const rulesByClass = new WeakMap<object, AnyRules>();

const isRule = (value: unknown): value is Rule => typeof value === 'function' || value instanceof Bound;

/** A subclass's plain value ends the binding that it inherits for the same setting. */
function withoutOverruled(rules: AnyRules, own: Record<string, unknown>): AnyRules {
  const left = { ...rules };
  for (const [name, value] of Object.entries(own)) {
    const rule = left[name];
    // An element that shall be there all the same keeps what is said about its settings.
    const given = value === true && isPlainObject(rule) ? { when: true } : value;
    const settings = given instanceof ElementConfig ? given.given : isPlainObject(given) ? given : null;
    if (!settings) delete left[name];
    else if (isPlainObject(rule)) {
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

/** Worked out once a class, when the first of it or of a subclass is created. */
export function planOf(kind: typeof Base): Plan {
  let plan = plans.get(kind);
  if (!plan) plans.set(kind, (plan = planFor(settingsOf(kind))));
  return plan;
}

function planFor(settings: ReadonlyMap<string, Stepped>): Plan {
  const rules: [string, Rule][] = [];
  const first: Stepped[] = [];
  const elements: Stepped[] = [];
  const defaults: Record<string, unknown> = Object.create(null);
  for (const setting of settings.values()) {
    const { name, rule, initial, element, apply, update } = setting;
    if (rule) rules.push([name, rule]);
    if (element) elements.push(setting);
    else if (rule || (!!initial && (apply || update))) first.push(setting);
    else defaults[name] = initial ?? null;
  }
  return { settings, rules, defaults, first, elements };
}

/** Those of the class above, but for what this class declares, binds or has a step for. */
function settingsOf(kind: typeof Base): ReadonlyMap<string, Stepped> {
  const changed = new Set<string>();
  let declaring = kind;
  for (; !Object.hasOwn(declaring, 'declared'); declaring = Object.getPrototypeOf(declaring)) {
    for (const method of Object.getOwnPropertyNames(declaring.prototype)) {
      const name = settingOfStep(method);
      if (name) changed.add(name);
    }
    if (Object.hasOwn(declaring, 'bindings'))
      for (const name of Object.keys(declaring.bindings)) changed.add(name);
  }
  const { own, elements, above } = declaring.declared;
  const settings = new Map(above && planOf(Object.getPrototypeOf(declaring)).settings);
  const rules = rulesOf(kind);
  for (const name of Object.keys(own)) {
    const first = firstValue(own[name], Object.hasOwn(elements, name), settings.get(name));
    settings.set(name, stepped(kind, name, first, rules[name]));
    changed.delete(name);
  }
  for (const name of changed) {
    const inherited = settings.get(name);
    if (inherited) settings.set(name, stepped(kind, name, inherited, rules[name]));
  }
  return settings;
}

type First = Pick<Stepped, 'initial' | 'element'>;

/** What a class declares, laid over what it inherits. */
function firstValue(value: unknown, isElement: boolean, inherited: First | undefined): First {
  const element = inherited?.element ?? null;
  if (!isElement && !element)
    return { initial: inherited ? mergeSettings(inherited.initial, value) : value, element };
  const merged = mergeSettings(element, value);
  return merged instanceof ElementConfig
    ? { initial: !merged.isSpare, element: merged }
    : { initial: merged, element };
}

const noRules: Record<string, Rule> = {};

function stepped(
  kind: typeof Base,
  name: string,
  { initial, element }: First,
  given: AnyRules[string] | undefined,
): Stepped {
  const { apply, update, event } = namesOf(name);
  const steps = kind.prototype as unknown as Record<string, Step | undefined>;
  const { when, ...inner } = given && !isRule(given) ? given : noRules;
  return {
    name,
    apply: steps[apply],
    update: steps[update],
    event,
    initial,
    element,
    rule: isRule(given) ? given : when ? existsWhile(when) : null,
    elementRules: Object.entries(inner),
  };
}

function existsWhile(rule: Rule): Rule {
  const holds = rule instanceof Bound ? rule.get : rule;
  return (me) => !!holds(me);
}
