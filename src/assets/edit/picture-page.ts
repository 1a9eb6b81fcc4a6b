/*
 * Shows the picture of one record above a button that deletes it and one that adds or changes it.
 * The record set on the page feeds the title, the picture and both buttons: its kind chooses
 * between 'Logo' and 'Image', and whether it has pictures decides what can be done. Deletion runs
 * through `submit` to `QEL`.
 */
import { submit } from '../../components/submit';
import { bindings, Container, define, Display, element, nothing } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { pictureToChange } from '../displays/headers';
import { AddAttachment } from '../forms/add-attachment';
import { kindOf, wordFor } from '../kinds';
import { isThere, nameOf } from '../place';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';

/**
 * Starts without a record and stays empty until the page's binding hands one over, or when
 * `isThere` denies the record.
 */
class Shown extends define(Display, {
  type: 'plant_picture',
  settings: { data: null as PlantRecord | null },
}) {
  static css = 'section';
  override template(record: PlantRecord | null) {
    return record && isThere(record) ? pictureToChange(record) : nothing;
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
    // The record must be set before this is worked out, as its kind is asked for without a check
    // for null. A site gives 'Edit Site Logo'.
    title: (me) => `Edit ${me.#isSite ? 'Site' : wordFor(null, kindOf(me.getRecord()!))} ${me.#word}`,
    subTitle: (me) => nameOf(me.getRecord()!),
    picture: { data: (me) => me.getRecord() },
    btnDelete: {
      text: (me) => `Delete ${me.#word}`,
      disabled: (me) => !me.#hasOne,
      // The outer function is the binding, and what it returns is the handler; calling `#delete`
      // directly in the binding would delete without a tap.
      handler: (me) => () => me.#delete(),
    },
    btnChange: {
      record: (me) => me.getRecord(),
      text: (me) => `${me.#hasOne ? 'Change' : 'Add'} ${me.#word}`,
    },
  });

  get #isSite() {
    return kindOf(this.getRecord()!) === 'sites';
  }
  get #word() {
    return this.#isSite ? 'Logo' : 'Image';
  }
  /**
   * Without a picture this disables deletion and turns 'Change' into 'Add'.
   */
  get #hasOne() {
    return QEL.picturesOf(this.getRecord()!).length > 0;
  }

  async #delete() {
    const isAsset = kindOf(this.getRecord()!) === 'assets';
    const confirm = isAsset
      ? { title: 'Delete Image', message: 'Are you sure you wish to delete the image?' }
      : { title: 'Delete Logo', message: 'Are you sure you wish to delete the logo' };
    // `send` is a function, so that nothing is deleted before `submit` calls it.
    await submit({ confirm, send: () => QEL.deletePicture(this.getRecord()!) });
  }
}
