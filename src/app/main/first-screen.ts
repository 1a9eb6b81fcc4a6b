import type { Component, Container } from '../../foundation/component';
import { whenIdle } from '../../foundation/idle';
import { Reads } from '../../foundation/reactive';
import { awaited } from '../../data/request/transport';
import { user } from '../../data/session/current';

const reads = new Reads();
let readyFor: number | null | undefined;

/** Until the first screen stands for whoever has come, nothing else is built. */
export const firstScreen = {
  get stands(): boolean {
    reads.read('readyFor');
    return readyFor === user.person;
  },
};

/** Whether a tab is the one that is shown. */
export const isOpen = (tab: Component) => (tab.parent as Container | null)?.activeItem === tab;

/** Longer than the first page takes to ask for what it shows, shorter than anybody looks at it. */
const patience = 700;

/** An answer that is longer in coming, in milliseconds, holds up nothing: somebody may be typing what could be lost. */
const longest = 5000;

/** The first page has come: once it has its answers, what comes later is prepared while nothing else is to be done. */
export async function prepareOthersSoon() {
  const { person } = user;
  let waited = 0;
  do {
    await new Promise((later) => setTimeout(later, patience));
    waited += patience;
  } while (awaited && waited < longest);
  await whenIdle();
  readyFor = person;
  reads.changed('readyFor');
}
