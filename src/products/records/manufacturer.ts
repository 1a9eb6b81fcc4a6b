import { boolean, record, text } from '../../data/record';
import { store } from '../../data/store';
import { searchSource } from '../operations';
import { ownPictureAddress } from './texts';

/** A brand. */
export class Manufacturer extends record('manufacturer', {
  brandLandingCopy: text(),
  brandLandingImagePath: text({ convert: ownPictureAddress }),
  /** It has a picture and a story to show. */
  isBrandLandingPage: boolean(),
  manufacturerName: text(),
  mfrCtlNo: text(),
}) {}

export const Manufacturers = store({ model: Manufacturer, source: searchSource('manufacturerList') });
