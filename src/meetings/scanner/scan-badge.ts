import { barcode } from '../../components/barcode';
import { pages } from '../../components/pages';
import { user } from '../../data/session/current';
import { create } from '../../foundation/component';
import { meetingKeys } from '../keys';
import type { Meeting, ScannerOption } from '../records/meeting';
import { parseBarcodeText, valuesOf } from './badge';
import { ScannerPage } from './scanner-page';

/** Who scans, and where. */
function known({ id }: Meeting) {
  const { contactInfo } = user;
  return {
    meetingId: id,
    userId: user.userId,
    employeeId: contactInfo?.employeenumber,
    scannerEmail: meetingKeys.getDataFor(id)?.email || contactInfo?.email,
    scannerName: contactInfo?.displayname,
  };
}

/** Reads a badge and asks what its owner wants; without one the form asks who they are, too. */
export async function scanBadge(meeting: Meeting, option: ScannerOption) {
  const { mask } = option;
  // The scanner tells itself what went wrong.
  const scan = mask ? await barcode.scan().catch(() => null) : { text: '' };
  if (!scan) return;
  const badge = mask ? parseBarcodeText(scan.text, mask) : {};
  const values = valuesOf(badge, known(meeting));
  await pages.addItemToTab(create(ScannerPage, { meeting, option, values }));
}
