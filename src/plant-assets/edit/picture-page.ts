/*
 * Shows the picture or logo of one record and lets people change or delete it. The page's record
 * feeds everything through the bindings: the words, the picture shown and the state of the
 * buttons. A new picture is left to AddAttachment, while deleting goes through a question to QEL.
 * The bindings read the record without a check, so the page needs one from the start.
 */
import { submit } from '../../components/submit';
import { photo } from '../../components/photo';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { AddAttachment } from '../forms/add-attachment';
import { kindOf, wordFor } from '../kinds';
import { isThere, nameOf } from '../place';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';
import './picture-page.css';

const wordOf = (record: PlantRecord) => (kindOf(record) === 'sites' ? 'Logo' : 'Image');

class Shown extends define(Display, {
  type: 'plant_picture',
  settings: { data: null as PlantRecord | null },
}) {
  override template(record: PlantRecord | null) {
    if (!record || !isThere(record)) return nothing;
    // The newest comes first. An older one can still be in the list while its successor waits to
    // be sent, so only the first is shown.
    const [newest] = QEL.picturesOf(record);
    return newest ? photo(newest.FULL_FILE_PATH) : html`<p class="empty">No ${wordOf(record)} Set</p>`;
  }
}

/** Gives a machine or an asset another picture, or a site another logo; each change counts at once. */
export class PicturePage extends define(Container, {
  type: 'plant_page_picture',
  settings: { scrollable: true, record: null as PlantRecord | null },
  eConfig: {
    picture: element(Shown),
    footer: element(Footer),
    btnDelete: element(Button, { kind: 'stop' }),
    btnChange: element(AddAttachment, { isPicture: true, kind: 'steel', icon: null }),
  },
  eLayout: ['picture', { name: 'footer', children: ['btnDelete', 'btnChange'] }],
}) {
  static css = 'paper';
  static bindings = bindings<PicturePage>({
    title: (me) => `Edit ${wordFor(null, kindOf(me.getRecord()!))} ${me.#word}`,
    subTitle: (me) => nameOf(me.getRecord()!),
    picture: { data: (me) => me.getRecord() },
    btnDelete: {
      text: (me) => `Delete ${me.#word}`,
      disabled: (me) => !me.#hasOne,
      handler: (me) => () => me.#delete(),
    },
    btnChange: {
      record: (me) => me.getRecord(),
      text: (me) => `${me.#hasOne ? 'Change' : 'Add'} ${me.#word}`,
    },
  });

  get #word() {
    return wordOf(this.getRecord()!);
  }
  /**
   * Asked anew at each reading, so that "Add" or "Change" and the delete button go by the same
   * answer.
   */
  get #hasOne() {
    return QEL.picturesOf(this.getRecord()!).length > 0;
  }

  async #delete() {
    const record = this.getRecord()!;
    // Noted before the question appears: if a colleague's picture arrives while it is open, QEL
    // finds that this list is out of date and refuses, rather than deleting a picture nobody here
    // has seen.
    const seen = QEL.picturesOf(record);
    const isAsset = kindOf(record) === 'assets';
    const confirm = isAsset
      ? { title: 'Delete Image', message: 'Are you sure you wish to delete the image?' }
      : { title: 'Delete Logo', message: 'Are you sure you wish to delete the logo' };
    await submit({ confirm, send: () => QEL.deletePicture(record, seen) });
  }
}
