/*
 * Shows an attachment manager that holds two attachments, a PDF and a picture, each made from a
 * file name alone.
 */
import { Attachment } from '../../data/common/attachment';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { AttachmentManager } from './attachment-manager';

const files = ['Pump drawing.pdf', 'Seal, drive end.jpg'].map((USER_FILE) => new Attachment({ USER_FILE }));

export default [
  specimen('Files of a form', AttachmentManager, { value: files }, {}, true),
] satisfies Specimen[];
