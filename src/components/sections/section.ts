import type { DataRecord } from '../../data/record';
import type { Display, ElementConfig } from '../../foundation/component';
import type { Labelled } from '../displays/labelled';
import type { Form } from '../fields/form';

/**
 * A part of a record with one form for two places: a page of its own, which edits a copy, and a step of the wizard that
 * makes a new record.
 *
 *     export const header: Section<Opportunity> = {
 *       title: 'Opportunity Header',
 *       form: element(HeaderForm),
 *       rows: ({ PROJECT_TITLE }) => [['Title', PROJECT_TITLE]],
 *     };
 */
export interface Section<Edited extends DataRecord = any> {
  readonly title: string;
  /** What stands above its own page, where that is shorter. */
  readonly subTitle?: string;
  readonly form: ElementConfig<Form<Edited>>;
  /** What it says where it is read. */
  readonly rows?: (record: Edited) => readonly Labelled[];
  /** The same, where labels and values aren't enough: its data is the record. */
  readonly display?: ElementConfig<Display>;
  /** The section is there only while this answers true. */
  readonly when?: (record: Edited) => boolean;
  /** It is only read while this answers true. */
  readonly readOnly?: (record: Edited) => boolean;
}
