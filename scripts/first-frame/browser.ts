import { Window } from 'happy-dom';

const [, , width, height] = process.argv.map(Number);
const page = new Window({ url: 'http://localhost/', width, height });
Object.assign(page.screen, { width, height });

const names = [
  'document',
  'location',
  'history',
  'screen',
  'innerWidth',
  'innerHeight',
  'localStorage',
  'sessionStorage',
  'HTMLElement',
  'Element',
  'Event',
  'ResizeObserver',
] as const;
const functions = ['addEventListener', 'removeEventListener', 'getComputedStyle'] as const;

// What the components expect of a browser, before they are loaded.
Object.assign(globalThis, { window: page });
// What follows the first page once there is time isn't drawn, however slow this machine is.
Object.assign(globalThis, { requestIdleCallback: () => 0 });
for (const each of names) Object.assign(globalThis, { [each]: page[each] });
for (const each of functions) Object.assign(globalThis, { [each]: page[each].bind(page) });

// It doesn't know yet that these stand in attributes.
const reflected = {
  ariaLabel: 'aria-label',
  ariaOrientation: 'aria-orientation',
  enterKeyHint: 'enterkeyhint',
};
for (const [name, attribute] of Object.entries(reflected))
  Object.defineProperty(page.Element.prototype, name, {
    set(this: Element, text: string | null) {
      if (text === null) this.removeAttribute(attribute);
      else this.setAttribute(attribute, text);
    },
  });
