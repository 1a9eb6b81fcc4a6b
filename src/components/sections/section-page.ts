import type { DataRecord } from '../../data/record';
import { checkValidation } from '../validation';
import { bindings, Container, define, element } from '../../foundation/component';
import { Form } from '../fields/form';
import { FormFooter } from '../fields/form-footer';
import { leavePage } from '../navigation';
import type { Section } from './section';

/**
 * Edits one section on a copy. "Done" gives the record what has changed, for a page that saves it later; whoever goes
 * back leaves the record as it was.
 */
export class SectionPage extends define(Container, {
  type: 'section_page',
  settings: {
    scrollable: true,
    section: null as Section | null,
    record: null as DataRecord | null,
    /** It is only read: there is nothing to be done. */
    readOnly: false,
    /** Hears of it once the record has the changes. */
    done: null as (() => unknown) | null,
  },
  eConfig: {
    form: element(Form),
    footer: element(FormFooter, { btnCancel: null, btnSave: { text: 'Done' } }),
  },
}) {
  static bindings = bindings<SectionPage>({
    subTitle: (me) => me.getSection()?.subTitle ?? me.getSection()?.title,
    form: { original: (me) => me.getRecord() },
    footer: {
      when: (me) => !me.getReadOnly(),
      btnSave: (me) => ({ text: 'Done', handler: () => me.#finish() }),
    },
  });

  protected override ready() {
    super.ready();
    // A form can also be read-only by itself.
    this.follow(
      () => this.getReadOnly(),
      (readOnly) => this.getForm()!.lockWith(readOnly),
    );
  }

  async #finish() {
    const form = this.getForm()!;
    if (!checkValidation(form.validate())) return;
    form.takeOver();
    this.getDone()?.();
    await leavePage(this);
  }
}
