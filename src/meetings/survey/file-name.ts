/*
 * An input whose value is the name of a chosen file. The button reports the file, its name becomes
 * the value, and the binding passes the value on to the display, which also tells people that the
 * file itself stays behind.
 */
import { FileButton } from '../../components/attachments/file-button';
import { Input } from '../../components/fields';
import { bindings, define, Display, element, html, nothing } from '../../foundation/component';

class Chosen extends define(Display, { type: 'chosen_file_name' }) {
  override template(name: string) {
    return html`${name ? html`<p class="name">${name}</p>` : nothing}
      <p class="small soft">Only the name of the file is sent, not the file itself.</p>`;
  }
}

/** Names a file of the device. */
export class FileName extends define(Input, {
  type: 'file_name',
  settings: { value: '', accept: '' },
  eConfig: { chosen: element(Chosen), btnChoose: element(FileButton, { text: 'Choose File' }) },
}) {
  static bindings = bindings<FileName>({
    chosen: { data: (me) => me.getValue() ?? '' },
    btnChoose: { accept: (me) => me.getAccept() },
  });

  /**
   * The button may be null here, hence the optional call. Only the name is taken from the event.
   */
  updateBtnChoose(button: FileButton | null) {
    button?.on('file_chosen', (_button, { name }) => this.setValue(name));
  }
}
