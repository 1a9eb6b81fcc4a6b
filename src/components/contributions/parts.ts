import {
  bound,
  Component,
  Container,
  define,
  element,
  ElementConfig,
  type Given,
} from '../../foundation/component';
import type { Contributions } from './contributions';
import './parts.css';

/** A component that a package adds to another's screen, which gives it the settings of the place. */
export interface Part<Settings extends object> {
  /** Its class, or with `named` the name under which the package brings it. */
  readonly element: ElementConfig<Component & { readonly $settings: Settings }>;
  /** The component is there only while this answers true. */
  readonly when?: () => boolean;
  /** Its place among the others; those without one come first, as they were added. */
  readonly order?: number;
}

class PartHolder extends define(Container, {
  type: 'part_holder',
  eConfig: { part: element(Component) },
}) {}

/** Shows what packages have added to a place. */
export class Parts extends define(Container, {
  type: 'parts',
  settings: {
    of: null as Contributions<Part<any>> | null,
    /** Settings that each part is given, also when they change later. */
    given: {} as Readonly<Record<string, unknown>>,
  },
}) {
  protected override ready() {
    super.ready();
    const names = Object.keys(this.getGiven());
    const given = Object.fromEntries(names.map((name) => [name, bound(() => this.getGiven()[name])]));
    const parts = (this.getOf()?.all ?? []).toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0));
    for (const { element: each, when = () => true } of parts) {
      const config = new ElementConfig<Component>(each.kind, { ...each.given, ...given } as Given<object>);
      this.add(PartHolder, { part: bound(() => when() && config) });
    }
  }
}
