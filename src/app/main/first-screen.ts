import { type Component, Container } from '../../foundation/component';
import { whenIdle } from '../../foundation/idle';
import { Reads } from '../../foundation/reactive';

const reads = new Reads();
let stands = false;

/** Until the first screen stands, nothing else is built. */
export const firstScreen = {
  get stands(): boolean {
    reads.read('stands');
    return stands;
  },
};

/** Whether a tab is the one that is shown. */
export const isOpen = (tab: Component) => tab.parent instanceof Container && tab.parent.activeItem === tab;

/** Longer than the first page takes on a slow phone, shorter than anybody looks at it. */
const patience = 700;

/** The application has started: what comes later is prepared while nothing else is to be done. */
export async function prepareOthersSoon() {
  await new Promise((later) => setTimeout(later, patience));
  await whenIdle();
  stands = true;
  reads.changed('stands');
}
