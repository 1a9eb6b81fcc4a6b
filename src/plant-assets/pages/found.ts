import type { Component } from '../../foundation/component';
import type { KindName } from '../kinds';
import type { MachineComponent } from '../records/machine-component';
import type { PlantRecord } from '../records/fields';

/** What the address of a page inside a site names. */
export interface Found {
  readonly kind: KindName;
  /** The site itself for its own pages. */
  readonly record: PlantRecord;
  /** Through which the person came there; the site when the address doesn't say. */
  readonly place: PlantRecord;
  /** One of the components of a machine. */
  readonly part: MachineComponent | null;
}

/** A page about a site or one of its records. */
export interface PageAbout {
  /** The kinds of record that have it; all that have pages unless given. */
  readonly of?: readonly KindName[];
  /** Opens only for those who may change the record. */
  readonly isChange?: boolean;
  readonly page: (found: Found) => Component;
}

/** Such pages by what follows the record in their address. */
export type PagesAbout = Readonly<Record<string, PageAbout>>;
