/*
 * Gives `Product` the record and store class for its four attribute lists, with `imageName` turned
 * into a picture address on reading.
 */
import { boolean, record, text } from '../../data/record';
import { store } from '../../data/store';
import { pictureAddress } from './texts';

/** One line of a product's data sheet. */
export class Attribute extends record('product attribute', {
  displayName: text(),
  imageName: text({ convert: pictureAddress }),
  isHighlighted: boolean(),
  name: text(),
  value: text(),
}) {}

export const Attributes = store({ model: Attribute });
