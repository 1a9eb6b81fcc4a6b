import type { DataRecord } from '../../data/record';
import { bound, Container, create, define, ElementConfig, type Component } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { MasterNavContainer, routeOf } from '../navigation';
import { pages } from '../pages';
import { EditableContainer } from '../panels/editable-container';
import { LabelledSection } from '../panels/labelled-section';
import type { Section } from './section';
import { SectionPage } from './section-page';
import './sections.css';

/**
 * The sections of a record as they are read, each with a button that leads to where it is edited. On a page that is
 * the list of a `MasterNavContainer` its form stands beside them: meanwhile no other can be opened.
 */
export class Sections extends define(Container, {
  type: 'sections',
  settings: {
    record: null as DataRecord | null,
    sections: [] as readonly Section[],
    readOnly: false,
    /** The title of the page on which a section is edited. */
    titleOf: null as ((record: any) => string) | null,
    /** In place of that page, such as a step of a wizard. */
    edit: null as ((section: Section) => unknown) | null,
  },
}) {
  protected override ready() {
    super.ready();
    this.follow(
      () => this.#shown,
      (shown) => {
        for (const each of this.innerItems) each.end();
        for (const section of shown) this.insert(this.#make(section));
      },
    );
  }

  get #shown() {
    const record = this.getRecord();
    return this.getSections().filter(({ when }) => !when || (record && when(record)));
  }

  /** The section whose form stands beside them. */
  get edited(): Section | null {
    const page = screen.isWide ? this.up(MasterNavContainer)?.activeItem : null;
    return page instanceof SectionPage && !page.getReadOnly() ? page.getSection() : null;
  }

  /** What was done in the forms of its sections waits to be saved; a wizard's own forms say that themselves. */
  get isChanged() {
    return !this.getEdit() && !!this.getRecord()?.isDirty;
  }

  #make(section: Section): Component {
    const { title, rows, display } = section;
    const given = {
      title,
      data: bound(() => this.getRecord()),
      readOnly: bound(() => {
        const record = this.getRecord();
        return this.getReadOnly() || !record || !!this.edited || !!section.readOnly?.(record);
      }),
      edit: () => (this.getEdit() ?? this.open)(section),
    };
    const made: EditableContainer = display
      ? create(EditableContainer, { ...given, display }, this)
      : create(LabelledSection, { ...given, display: { rows } }, this);
    made.follow(
      () => this.edited === section,
      (isEdited) => {
        made.el.ariaCurrent = isEdited ? 'true' : null;
        // Without their buttons there is nothing else by which the keyboard could scroll the sections.
        if (isEdited) made.el.tabIndex = 0;
        else made.el.removeAttribute('tabindex');
      },
    );
    return made;
  }

  /** Edits one of them, or another section of the record. */
  readonly open = (section: Section) => {
    const [record, view] = [this.getRecord(), this.up(MasterNavContainer)];
    if (!record) return;
    const page = create(SectionPage, {
      section,
      record,
      form: section.form,
      readOnly: this.getReadOnly(),
      route: routeOf(this),
      beside: view && new ElementConfig(view.componentKind as never, {}),
    });
    page.setTitle(bound(() => this.getTitleOf()?.(page.getForm()!.getValue())) as never);
    return pages.addItemToTab(page);
  };
}
