import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import './editable-container.css';

class SectionTitle extends define(Display, { type: 'section_title' }) {
  override template(title: string) {
    return html`<h2>${title}</h2>`;
  }
}

/** A titled section of a page that is read; its button leads to where it is edited. */
export class EditableContainer extends define(Container, {
  type: 'tq_editable_container',
  settings: {
    /** A record or other data that `display` shows. */
    data: null as unknown,
    readOnly: false,
    edit: null as ((data: any) => unknown) | null,
  },
  eConfig: {
    header: element(Container, { cls: 'heading' }),
    titleDisplay: element(SectionTitle),
    btnEdit: element(Button, { text: 'EDIT', kind: 'bare' }),
    display: element(Display),
  },
  eLayout: [{ name: 'header', children: ['titleDisplay', 'btnEdit'] }, 'display'],
}) {
  static css = 'section editable';
  static bindings = bindings<EditableContainer>({
    titleDisplay: { data: (me) => me.getTitle() },
    btnEdit: {
      when: (me) => !me.getReadOnly(),
      handler: (me) => () => me.getEdit()?.(me.getData()),
    },
    display: { data: (me) => me.getData() },
  });
}
