import { Checkbox, Select, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { any, flag, number, record, text } from '../../data/record';
import type { Point } from '../../device/abilities';
import { element } from '../../foundation/component';
import { CloseReason, everyOpenStatus, LeadStatus } from './codes';

/** Sent with what the list asks for. A box that is sent only while it is ticked is a field `ticked`. */
const filter = { isFilter: true, allowNull: true } as const;
const range = (name: 'LAT' | 'LNG') =>
  any<{ readonly low: number; readonly high: number } | null>({
    isFilter: true,
    filterConfig: { isRange: true, lowProperty: `${name}_MIN`, highProperty: `${name}_MAX` },
  });

export class LeadsFilter extends record('leads filter', {
  STATUS_CD: text({
    allowNull: true,
    default: everyOpenStatus,
    inputConfig: element(LeadStatus, { label: 'Status' }),
  }),
  REASON_CD: text({ ...filter, inputConfig: element(CloseReason, { label: 'Reason Closed' }) }),
  /** Only closed leads have a reason: whoever asks for one among all means those. */
  askedStatus: {
    ...text({ ...filter, persist: false, filterConfig: { property: 'STATUS_CD' } }),
    compute(leads) {
      const status = leads.get('STATUS_CD') as string | null;
      return leads.get('REASON_CD') && status === everyOpenStatus ? 'CL' : status;
    },
  },
  SOURCE_CD: text({
    ...filter,
    inputConfig: element(fastFind.ValidCodes, { label: 'Source', store: 'valid_codes_lead_source_codes' }),
  }),
  COMPANY_ZIP: text({ inputConfig: element(Text, { label: 'Location', placeholder: 'Zip Code' }) }),
  USE_CURRENT_LOCATION: flag({ inputConfig: element(Checkbox, { label: 'Use My Location' }) }),
  RADIUS: number({
    inputConfig: element(Select, {
      title: 'Within',
      label: 'Within',
      options: [
        { text: 'Everywhere', value: 0 },
        ...[25, 50, 100, 250, 500].map((miles) => ({ text: `${miles} miles`, value: miles })),
      ],
    }),
  }),
  /** From where the distance is measured, and the box of the map that it gives. */
  MIDDLE: any<Point | null>(),
  LATITUDES: range('LAT'),
  LONGITUDES: range('LNG'),
}) {}
