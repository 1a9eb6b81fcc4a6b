import { today } from '../../../components/dates/today';
import { boolean, check, date, each, record, text } from '../../../data/record';
import { type Carrier, deliveries, type Delivery } from './deliveries';

type Stored = Readonly<Record<string, unknown>>;

const carrierOf = ({ USE_ACCOUNT, ACCOUNT_TYPE }: Stored): Carrier =>
  USE_ACCOUNT && ACCOUNT_TYPE ? (ACCOUNT_TYPE as Carrier) : 'DEFAULT';

/** Only what was in force is stored: it goes back to the carrier to whom it belongs. */
const from = (carrier: Carrier, inForce: string) => ({
  persist: false,
  mapping: (row: Stored) => (carrierOf(row) === carrier ? (row[inForce] ?? undefined) : undefined),
});

/** Since it was stored its price may be another one, and with that its code. What is no longer offered is chosen anew. */
function service(carrier: keyof typeof deliveries) {
  const stored = from(carrier, 'FREIGHT_CODE');
  const codeNow = ({ DISPLAY, FREIGHT_CODE }: Stored) =>
    deliveries[carrier].find(({ name }) => name === DISPLAY)?.code ?? FREIGHT_CODE;
  return text({
    ...stored,
    default: deliveries[carrier][0].code,
    mapping: (row: Stored) => stored.mapping({ ...row, FREIGHT_CODE: codeNow(row) }),
  });
}

/** How the goods reach the customer. What was chosen for one carrier stays while another is looked at. */
export class FreightInfo extends record('freight info', {
  /** On an account of the customer, and with which carrier; "OTHER" is one that the company has on file. */
  USE_ACCOUNT: boolean(),
  ACCOUNT_TYPE: text({
    default: 'UPS',
    mapping: (row: Stored) => (row.USE_ACCOUNT && row.ACCOUNT_TYPE) || undefined,
  }),
  DEFAULT_CODE: service('DEFAULT'),
  UPS_CODE: service('UPS'),
  UPS_ACCOUNT_NO: text(from('UPS', 'FREIGHT_ACCOUNT')),
  FED_EX_CODE: service('FED_EX'),
  FED_EX_ACCOUNT_NO: text(from('FED_EX', 'FREIGHT_ACCOUNT')),
  OTHER_CODE: text(from('OTHER', 'FREIGHT_CODE')),
  OTHER_ACCOUNT_NO: text(from('OTHER', 'FREIGHT_ACCOUNT')),
  OTHER_DISPLAY: text(from('OTHER', 'DISPLAY')),
  OTHER_DEL_DATE: date('Y-m-d', {
    ...from('OTHER', 'DEL_DATE'),
    validators: [
      check(
        (_day, freight: { isDayAhead: boolean }) => freight.isDayAhead,
        'Your order can no longer arrive on the chosen day. Please choose another one.',
      ),
    ],
  }),
  /** When the server expects the goods to arrive. */
  ...each(date('D M d H:i:s T Y', { persist: false }), [
    'EST_GROUND_DELIVERY',
    'EST_TWO_DAY_DELIVERY',
    'EST_NEXT_DAY_DELIVERY',
  ]),
  // What is in force.
  ...each(text(), ['DISPLAY', 'FREIGHT_CODE', 'FREIGHT_ACCOUNT']),
  DEL_DATE: date('Y-m-d'),
}) {
  get carrier(): Carrier {
    return carrierOf(this as unknown as Stored);
  }

  /** Whether something can still arrive on the day that was chosen. */
  get isDayAhead(): boolean {
    return !!this.OTHER_DEL_DATE && this.OTHER_DEL_DATE > today();
  }

  get #delivery(): Delivery | undefined {
    const { carrier } = this;
    if (carrier === 'OTHER') return undefined;
    return deliveries[carrier].find(({ code }) => code === this[`${carrier}_CODE`]);
  }

  override get FREIGHT_CODE() {
    return this[`${this.carrier}_CODE`];
  }

  override get FREIGHT_ACCOUNT() {
    const { carrier } = this;
    return carrier === 'DEFAULT' ? '' : this[`${carrier}_ACCOUNT_NO`];
  }

  override get DISPLAY() {
    return this.carrier === 'OTHER' ? this.OTHER_DISPLAY : (this.#delivery?.name ?? '');
  }

  override get DEL_DATE() {
    const delivery = this.#delivery;
    return this.carrier === 'OTHER' ? this.OTHER_DEL_DATE : delivery ? this[delivery.estimate] : null;
  }
}
