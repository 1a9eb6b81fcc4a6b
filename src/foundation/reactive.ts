import { effect, signal, untracked, type Signal } from '@preact/signals-core';
import { temporary } from '../device/temporary';

let tracking = false;

/** True while a binding is being worked out: only then do settings and records note who reads them. */
export const isTracking = () => tracking;

export function tracked<T>(get: () => T): T {
  const before = tracking;
  tracking = true;
  try {
    return get();
  } finally {
    tracking = before;
  }
}

/** Reads without following: a change of what is read here runs nothing again. */
export function peek<T>(get: () => T): T {
  if (!tracking) return get();
  tracking = false;
  try {
    return untracked(get);
  } finally {
    tracking = true;
  }
}

interface Made {
  /** Somebody listens to it. */
  readonly isHeard: boolean;
  end(): void;
}

/** What the binding that is being worked out has made so far. */
let made: Made[] | null = null;

/**
 * A store says this of itself when it is made: one that a binding makes and gives is the binding's, and ends after the
 * next value, once nobody listens to it any more. Whoever makes one to keep it for others does so in `peek`.
 */
export function noteMade(it: Made) {
  if (tracking) (made ??= []).push(it);
}

const madeHere = (value: unknown) => made?.find((each) => each === value) ?? null;

/** Who reads which value of one object; costs nothing for values that no binding reads. */
export class Reads {
  #signals: Map<string, Signal<number>> | null = null;

  read(name: string) {
    if (!tracking) return;
    this.#signals ??= new Map();
    let found = this.#signals.get(name);
    if (!found) this.#signals.set(name, (found = signal(0)));
    void found.value;
  }

  changed(name: string) {
    const found = this.#signals?.get(name);
    if (found) found.value = found.peek() + 1;
  }
}

let handle = (error: unknown) => console.error(error);

/** Where the errors of bindings go: whoever changed a value never meets them. */
export function onBindingError(handler: (error: unknown) => void) {
  const before = handle;
  handle = handler;
  return temporary(() => {
    handle = before;
  });
}

/** Tells of an error that nobody who could act on it is waiting for. */
export const report = (error: unknown) => handle(error);

const due = new Set<Watch<any>>();
/** What bindings have made and given up; others may still show it, or nobody may remember it. */
const givenUp = new Set<WeakRef<Made>>();
let isScheduled = false;

function schedule() {
  if (isScheduled) return;
  isScheduled = true;
  queueMicrotask(settle);
}

function giveUp(it: Made | null) {
  if (!it) return;
  givenUp.add(new WeakRef(it));
  schedule();
}

/**
 * Works a value out and delivers it: once at the start, then after each change of what the value was made
 * from, together with all other changes at the end of the task, or earlier when somebody asks.
 */
export class Watch<T> {
  /** How many have started and not ended, in the whole application. */
  static live = 0;

  #hasFailed = false;
  #hasEnded = false;
  #value!: T;
  /** The value, where the binding has made it. */
  #own: Made | null = null;
  #stop: (() => void) | null = null;

  constructor(
    private readonly get: () => T,
    private readonly deliver: (value: T) => void,
  ) {}

  start() {
    Watch.live++;
    this.#follow();
    this.#hand();
    return this;
  }

  /**
   * A new effect each time: it runs at once also while another binding is being worked out, which holds back
   * those that exist.
   */
  #follow() {
    let isFirst = true;
    this.#stop?.();
    this.#stop = effect(() => {
      if (isFirst) this.#workOut();
      else this.#postpone();
      isFirst = false;
    });
    // What it reads may have ended it.
    if (this.#hasEnded) {
      this.#stop();
      giveUp(this.#own);
    }
  }

  get isDue() {
    return due.has(this);
  }

  settle() {
    if (!due.delete(this)) return;
    const own = this.#own;
    this.#follow();
    this.#hand();
    if (own !== this.#own) giveUp(own);
  }

  end() {
    if (this.#hasEnded) return;
    this.#hasEnded = true;
    Watch.live--;
    due.delete(this);
    this.#stop?.();
    giveUp(this.#own);
  }

  #workOut() {
    this.#hasFailed = false;
    const outer = made;
    made = null;
    try {
      this.#value = tracked(this.get);
      this.#own = madeHere(this.#value);
    } catch (error) {
      this.#hasFailed = true;
      report(error);
    } finally {
      made = outer;
    }
  }

  #postpone() {
    due.add(this);
    schedule();
  }

  /** Outside the effect, so that what the receiver changes is announced at once. */
  #hand() {
    if (this.#hasFailed || this.#hasEnded) return;
    try {
      peek(() => this.deliver(this.#value));
    } catch (error) {
      report(error);
    }
  }
}

export const watch = <T>(get: () => T, deliver: (value: T) => void) => new Watch(get, deliver).start();

const mostRounds = 100;

/** Delivers every pending binding now. */
export function settle() {
  isScheduled = false;
  for (let round = 0; due.size; round++) {
    if (round === mostRounds) {
      due.clear();
      report(new Error('Bindings change each other without end'));
      return;
    }
    // Those that become due meanwhile wait for the next round.
    for (const each of Array.from(due)) each.settle();
  }
  for (const each of givenUp) {
    const it = each.deref();
    if (it?.isHeard) continue;
    givenUp.delete(each);
    it?.end();
  }
}
