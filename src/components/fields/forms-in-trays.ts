import type { Component, Panel } from '../../foundation/component';

const all = new Map<Component, Panel>();

/** Those that are seen over the pages, and stand on none. */
export const formsInTrays = {
  add(form: Component, tray: Panel) {
    all.set(form, tray);
    return () => void all.delete(form);
  },
  get open(): readonly Component[] {
    return [...all].flatMap(([form, tray]) => (tray.getOpen() ? form : []));
  },
};
