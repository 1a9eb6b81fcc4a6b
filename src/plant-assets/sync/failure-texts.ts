import { sameWords } from '../../data/request/failure-message';
import { device } from '../../device/device';

/** What the person reads when the server can't be told: on a device nothing is lost. */
export const savedHere =
  'There was an error when trying to upload the changes to the server. The changes have been saved locally and you may try uploading them again at a later time.';

export const failureTexts = () => (device.isNative ? sameWords(savedHere) : {});
