import { type Component, Panel } from '../../foundation/component';

const all = new Set<Component>();

/** Forms that are seen over the pages, and stand on none. */
export const formsInTrays = {
  /** A form may come into its tray later. */
  note(form: Component) {
    all.add(form);
    return () => void all.delete(form);
  },
  get open(): readonly Component[] {
    return [...all].filter((form) => form.up(Panel)?.getOpen());
  },
};
