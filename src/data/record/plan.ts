import type { Action, Field, Fields } from './field';
import { areEqual, isSafeName } from '../../foundation/values';

/** A field as its class uses it. */
export interface PlannedField extends Field {
  /** Held by the record, not only worked out. */
  readonly isStored: boolean;
  /** The place of its value in a record; -1 when the record holds none. */
  readonly index: number;
  /** The server's name, where that is a plain name, else the field's own. */
  readonly plainMapping: string;
  /** The value in a row of a reply, unless it stands there under the field's own name. */
  readonly take: ((row: any) => unknown) | null;
  /** The value when there is none. */
  readonly initial: () => unknown;
  /** The names in the bodies of requests. */
  readonly sentAs: Readonly<Partial<Record<Action, string>>>;
  readonly isAlwaysSent: boolean;
}

/** What making a record does for a field; all of one shape, since this runs for every value that is read. */
interface Step {
  readonly name: string;
  readonly index: number;
  readonly isNested: boolean;
  readonly take: PlannedField['take'];
  readonly initial: PlannedField['initial'];
  readonly read: Field['read'];
}

const stepOf = (field: PlannedField): Step => ({
  name: field.name,
  index: field.index,
  isNested: !!field.isNested,
  take: field.take,
  initial: field.initial,
  read: field.read,
});

/** What a record class works out once for all its records. */
export interface Plan {
  readonly fields: readonly PlannedField[];
  readonly byName: ReadonlyMap<string, PlannedField>;
  readonly stored: readonly PlannedField[];
  /** The values of a record before its fields are read. */
  readonly blank: readonly null[];
  readonly steps: readonly Step[];
  /** The members of the data that no field has taken. */
  readonly othersInData: (data: Values) => Values | null;
  readonly othersInReply: (data: Values) => Values | null;
  /** Fields by the name that the server gives them. */
  readonly byMapping: ReadonlyMap<string, string>;
  /** By name, the fields to convert anew when it changes. */
  readonly dependents: ReadonlyMap<string, readonly string[]>;
  readonly nested: readonly PlannedField[];
  readonly judged: readonly PlannedField[];
  readonly sent: Readonly<Record<Action, readonly PlannedField[]>>;
  /** Names that the class works out with a getter of its own, and those that it also sets itself. */
  readonly getters: ReadonlySet<string>;
  readonly setters: ReadonlySet<string>;
}

interface Kind {
  readonly table: Fields;
  readonly idProperty: string;
  readonly ignoreIdForFormat: boolean;
  readonly prototype: object;
}

const plans = new WeakMap<Kind, Plan>();
/** Thousands of records of one kind are read in a row. */
let last: { readonly kind: Kind; readonly plan: Plan } | null = null;

export function planOf(kind: Kind): Plan {
  if (last?.kind === kind) return last.plan;
  let plan = plans.get(kind);
  if (!plan) plans.set(kind, (plan = makePlan(kind)));
  last = { kind, plan };
  return plan;
}

interface Accessor {
  readonly name: string;
  readonly hasSetter: boolean;
}

/** Prototypes whose accessors were made from a table. */
export const tablePrototypes = new WeakSet<object>();

/** The accessors that classes write themselves, unless a table below them has a field of that name. */
function ownAccessors(kind: Kind): Accessor[] {
  const seen = new Set<string>();
  const found: Accessor[] = [];
  for (let at = kind.prototype; !isRecordBase(at); at = Object.getPrototypeOf(at)) {
    for (const [name, each] of Object.entries(Object.getOwnPropertyDescriptors(at))) {
      if (!('get' in each) || seen.has(name)) continue;
      seen.add(name);
      if (!tablePrototypes.has(at)) found.push({ name, hasSetter: !!each.set });
    }
  }
  return found;
}

/** The class that all records extend: the one whose own parent is no record. */
const isRecordBase = (prototype: object) => Object.hasOwn(prototype, 'getData');

const read = (value: unknown) => value;

const worked = (name: string): Field => ({
  name,
  type: 'auto',
  persist: false,
  read,
  serialize: read,
  isEqual: areEqual,
});

function takeFrom({ name, mapping }: Field): PlannedField['take'] {
  if (typeof mapping === 'function') return mapping;
  if (!mapping || mapping === name) return null;
  if (!mapping.includes('.')) return (row) => (mapping in row ? row[mapping] : row[name]);
  const path = mapping.split('.');
  return (row) => {
    let value = row;
    for (const step of path) value = value?.[step];
    return value === undefined ? row[name] : value;
  };
}

const flags = { C: 'forCreate', U: 'forUpdate', D: 'forDelete' } as const;
const actions: readonly Action[] = ['C', 'U', 'D'];

function sentAs(field: Field) {
  const names: Partial<Record<Action, string>> = {};
  for (const action of actions) {
    const own = field[flags[action]];
    if (own || field.forActions?.includes(action)) names[action] = typeof own === 'string' ? own : field.name;
  }
  return names;
}

/** Each field after those that it depends on. */
function inOrder(fields: readonly PlannedField[]) {
  const ordered = new Set<PlannedField>();
  const entered = new Set<PlannedField>();
  const enter = (field: PlannedField) => {
    if (entered.has(field)) return;
    entered.add(field);
    for (const other of fields) if (field.depends?.includes(other.name)) enter(other);
    ordered.add(field);
  };
  fields.forEach(enter);
  return [...ordered];
}

type Values = Record<string, unknown>;

/** Finds the members that no field has taken. Rows of one reply mostly have the same names, so the last answer is kept. */
function othersBeside(known: ReadonlySet<string>) {
  let names: readonly string[] = [];
  let others: readonly string[] = [];
  return (data: Values): Values | null => {
    const given = Object.keys(data);
    if (given.length !== names.length || given.some((name, index) => name !== names[index])) {
      names = given;
      others = given.filter((name) => !known.has(name) && isSafeName(name));
    }
    return others.length ? Object.fromEntries(others.map((name) => [name, data[name]])) : null;
  };
}

function dependentsOf(fields: readonly PlannedField[]) {
  const dependents = new Map<string, string[]>();
  for (const { name, depends = [] } of fields)
    for (const other of depends) dependents.set(other, [...(dependents.get(other) ?? []), name]);
  return dependents;
}

function makePlan(kind: Kind): Plan {
  const accessors = ownAccessors(kind);
  const table = Object.values(kind.table);
  const computed = table.filter((field) => field.compute);
  const getters = new Set([...accessors, ...computed].map(({ name }) => name));
  let place = 0;
  const planned = (field: Field, isStored: boolean): PlannedField => {
    const { default: initial, mapping } = field;
    return {
      ...field,
      isStored,
      index: isStored ? place++ : -1,
      plainMapping: typeof mapping === 'string' && !mapping.includes('.') ? mapping : field.name,
      take: takeFrom(field),
      initial: typeof initial === 'function' ? initial : () => initial,
      sentAs: sentAs(field),
      isAlwaysSent: !!field.alwaysInclude || (field.name === kind.idProperty && !kind.ignoreIdForFormat),
    };
  };
  const fields = [
    ...table.map((field) => planned(field, !field.compute)),
    ...accessors.filter(({ name }) => !kind.table[name]).map(({ name }) => planned(worked(name), false)),
  ];
  const sent = (action: Action) => fields.filter((field) => field.sentAs[action]);
  const stored = fields.filter((field) => field.isStored);
  const names = new Set(stored.map(({ name }) => name));
  return {
    fields,
    byName: new Map(fields.map((field) => [field.name, field])),
    stored,
    blank: stored.map(() => null),
    steps: inOrder(stored).map(stepOf),
    othersInData: othersBeside(names),
    othersInReply: othersBeside(new Set([...names, ...stored.map(({ plainMapping }) => plainMapping)])),
    byMapping: new Map(stored.map((field) => [field.plainMapping, field.name])),
    dependents: dependentsOf(stored),
    nested: fields.filter((field) => field.isNested),
    judged: fields.filter((field) => field.validators?.length),
    sent: { C: sent('C'), U: sent('U'), D: sent('D') },
    getters,
    setters: new Set(accessors.filter(({ hasSetter }) => hasSetter).map(({ name }) => name)),
  };
}
