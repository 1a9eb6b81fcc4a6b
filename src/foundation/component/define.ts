import type { WithBefore } from '../events';
import type { Base } from './base';
import type { Bound, ElementConfig, Slot } from './configs';
import type { AnyRules, Declared } from './plan';
import { namesOf } from './setting-names';

type Cap<Name extends string> = Capitalize<Name>;
type AnyKind = abstract new () => Base;
type SettingsOf<B extends AnyKind> = InstanceType<B>['$settings'];
type ElementsOf<B extends AnyKind> = InstanceType<B>['$elements'];
type Getters<S> = { [K in keyof S & string as `get${Cap<K>}`]: () => S[K] };
/** Written as methods, so that a subclass may narrow a setting. */
type Setters<S> = { [K in keyof S & string as `set${Cap<K>}`]: { step(value: S[K]): void }['step'] };
type PartsOf<E> = {
  [K in keyof E as E[K] extends ElementConfig<any> ? K : never]: E[K] extends ElementConfig<infer T>
    ? T
    : never;
};
type PartGetters<P> = { [K in keyof P & string as `get${Cap<K>}`]: () => P[K] | null };
type Slots<P> = { [K in keyof P]: P[K] extends Base ? Slot<P[K]> : never };
/** What a class adds, and what it narrows of the settings that the class above leaves open. */
type Fresh<S, Old> = {
  [K in keyof S as K extends keyof Old ? (unknown extends Old[K] ? K : never) : K]: S[K];
};

/** A setting's name as its event writes it. */
type InSnakeCase<Name extends string> = Name extends `${infer Letter}${infer Rest}`
  ? `${Letter extends Lowercase<Letter> ? Letter : `_${Lowercase<Letter>}`}${InSnakeCase<Rest>}`
  : '';
/** Each setting announces its changes. */
type Changes<S> = {
  readonly [K in keyof S & string as `${InSnakeCase<K>}_changed`]: unknown extends S[K]
    ? unknown
    : [value: S[K], old: S[K] | undefined];
};

/** How elements stand in each other: a name, or a name with its children. */
export type Tree<Name extends string = string> =
  | Name
  | { readonly name: Name; readonly children?: readonly Tree<Name>[] };

type Rule<Me, V> = ((me: Me) => V | undefined) | Bound<V, Me>;
type PartRules<Me, P extends Base> = {
  /** The element exists only while this holds. */
  when?: (me: Me) => boolean;
} & { [K in keyof P['$settings']]?: Rule<Me, P['$settings'][K]> };
type SettingRules<Me extends Base> = {
  [K in Exclude<keyof Me['$settings'], keyof Me['$elements']>]?: Rule<Me, Me['$settings'][K]>;
};
type ElementRules<Me extends Base> = {
  [K in keyof Me['$elements']]?: Me['$elements'][K] extends infer P extends Base
    ? ((me: Me) => Slot<P> | undefined) | PartRules<Me, P>
    : never;
};
export type Rules<Me extends Base> = SettingRules<Me> & {
  eLayout?: (me: Me) => readonly Tree<keyof Me['$elements'] & string>[];
} & ElementRules<Me>;

/** What a class's settings and elements follow; checked against the class that it names. */
export const bindings = <Me extends Base>(rules: Rules<Me>): AnyRules => rules as AnyRules;

type Defined<B extends AnyKind, S, E, H, V> = new () => PartGetters<PartsOf<E>> &
  Setters<Slots<PartsOf<E>>> &
  Getters<Fresh<S, SettingsOf<B>>> &
  Setters<Fresh<S, SettingsOf<B>>> &
  InstanceType<B> & {
    readonly $settings: Fresh<S, SettingsOf<B>> & Slots<PartsOf<E>> & H;
    readonly $elements: PartsOf<E>;
    readonly $events: WithBefore<V> &
      Changes<Fresh<S, SettingsOf<B>>> &
      Changes<{ [K in keyof PartsOf<E>]: PartsOf<E>[K] | null }> &
      Changes<H>;
  };

/**
 * Declares a component class: its settings with their first values, its events, its named elements and how
 * they stand in each other. Getters and setters come from the declaration. A first value of null, false, 0 or
 * '' is what a new component shows by itself: its `update` step runs only once it changes.
 */
export function define<
  B extends AnyKind,
  S extends object = {},
  E extends object = {},
  H extends object = {},
  V extends object = {},
>(
  base: B,
  declaration: {
    type: string;
    settings?: S & Partial<SettingsOf<B>>;
    /** Settings whose getter and setter the class writes by hand, on `readSetting` and `writeSetting`. */
    byHand?: H;
    /**
     * What it announces beside the changes of its settings, with what each event tells:
     * `{} as { saved: [order: Order] }`.
     */
    events?: V;
    eConfig?: {
      [K in keyof E]: K extends keyof ElementsOf<B>
        ? E[K] & Slots<ElementsOf<B>>[K]
        : E[K] & ElementConfig<any>;
    };
    /**
     * Needed only where its new elements don't simply stand below those it inherits, in the order of their
     * declaration; what floats above the page then stands nowhere. '...' is the layout of the class above.
     */
    eLayout?: readonly (Tree<(keyof NoInfer<E> | keyof ElementsOf<B>) & string> | '...')[];
  },
): Defined<B, S, E, H, V> {
  const parent = base as unknown as typeof Base;
  const { type, settings, eLayout, byHand, eConfig = {} } = declaration;
  const layout = eLayout ? filledIn(eLayout, parent.declared) : inOrder(eConfig, parent);
  const own: Record<string, unknown> = {
    ...settings,
    ...(layout && { eLayout: layout }),
    ...byHand,
    ...eConfig,
  };
  const made = class extends parent {
    static override declared: Declared = { type, own, elements: eConfig, above: parent.declared };
  };
  const methods = made.prototype as unknown as Record<string, unknown>;
  for (const name in own) {
    const { getter, setter, get, set } = namesOf(name);
    if (declaring(name, parent.declared) || (byHand && name in byHand)) continue;
    methods[getter] = get;
    methods[setter] = set;
  }
  return made as unknown as Defined<B, S, E, H, V>;
}

/** The nearest class that declares a setting. */
function declaring(name: string, from: Declared | null): Declared | null {
  for (let each = from; each; each = each.above) if (Object.hasOwn(each.own, name)) return each;
  return null;
}

/** With the layout of the class above in place of "...". */
function filledIn(layout: readonly Tree[], above: Declared | null): readonly Tree[] {
  const inherited = (declaring('eLayout', above)?.own.eLayout ?? []) as readonly Tree[];
  return layout.flatMap((tree): readonly Tree[] => (tree === '...' ? inherited : [tree]));
}

/** The layout of a class that says none; null where it keeps the one that it inherits, such as a bound one. */
function inOrder(eConfig: object, { declared: above, bindings: rules }: typeof Base): readonly Tree[] | null {
  if (!declaring('eLayout', above) || 'eLayout' in rules) return null;
  const added = Object.entries(eConfig).filter(
    ([name, config]) => !declaring(name, above) && !config.kind.prototype?.isFloated,
  );
  return added.length ? filledIn(['...', ...added.map(([name]) => name)], above) : null;
}
