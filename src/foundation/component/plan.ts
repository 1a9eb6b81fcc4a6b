import { isPlainObject } from '../values';
import type { Base } from './base';
import { Bound, ElementConfig, mergeSettings } from './configs';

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
  readonly element: ElementConfig<any> | null;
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

/** Worked out once a class, when the first of it is created. */
export function planOf(kind: typeof Base): Plan {
  const known = plans.get(kind);
  if (known) return known;
  const rules = rulesOf(kind);
  const steps = kind.prototype as unknown as Record<string, Step | undefined>;
  const settings = new Map<string, Stepped>();
  const whole: [string, Rule][] = [];
  const first: Stepped[] = [];
  const elements: Stepped[] = [];
  const defaults: Record<string, unknown> = Object.create(null);
  for (const { name, apply, update, event, initial, element } of kind.declared.settings.values()) {
    const rule = rules[name];
    const inner = rule && !isRule(rule) ? rule : {};
    const stepped: Stepped = {
      name,
      apply: steps[apply],
      update: steps[update],
      event,
      initial,
      element,
      elementRules: Object.entries(inner).filter(([each]) => each !== 'when'),
    };
    settings.set(name, stepped);
    if (isRule(rule)) whole.push([name, rule]);
    else if (inner.when) whole.push([name, existsWhile(inner.when)]);
    if (element) elements.push(stepped);
    else if (rule || (!!initial && (stepped.apply || stepped.update))) first.push(stepped);
    else defaults[name] = initial ?? null;
  }
  const plan: Plan = { settings, rules: whole, defaults, first, elements };
  plans.set(kind, plan);
  return plan;
}

function existsWhile(rule: Rule): Rule {
  const holds = rule instanceof Bound ? rule.get : rule;
  return (me) => !!holds(me);
}
