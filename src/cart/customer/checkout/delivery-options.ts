/*
 * Offers two radio groups, one for the way of delivery and one for the carrier. `deliveryOptions`
 * joins the fixed table of deliveries with the estimated days held in the freight info, and
 * `DeliveryOptions` draws the result. The freight account form calls it with the current carrier
 * and passes the options on.
 */
import { type Option, Radio } from '../../../components/fields';
import { define, html, nothing } from '../../../foundation/component';
import { icon, type IconName } from '../../../foundation/controls';
import { writeDate } from '../../../foundation/date-pattern';
import { formatMoney } from '../../../foundation/number';
import { dateFormats } from '../../../foundation/settings';
import { deliveries, type Carrier } from './deliveries';
import type { FreightInfo } from './freight-info';
import './delivery-options.css';

/**
 * In milliseconds. The time left is cut to whole hours, so a date 24 hours and 59 minutes away
 * counts as 24 and reads "Tomorrow"; from 25 hours on the date itself is shown.
 */
const hour = 3_600_000;

/** Whatever is nearer than a day comes tomorrow. */
const dayOfArrival = (date: Date) =>
  Math.trunc((date.getTime() - Date.now()) / hour) > 24
    ? writeDate(date, dateFormats.monthDayLong)
    : 'Tomorrow';

interface DeliveryOption extends Option<string> {
  /**
   * Null where no estimate is held; the line about the arrival is then left out.
   */
  readonly date: Date | null;
  readonly price?: number;
}

/** The ways in which the chosen carrier can deliver: when, and at what price. */
export const deliveryOptions = (freight: FreightInfo, carrier: Carrier): readonly DeliveryOption[] =>
  carrier === 'OTHER'
    ? []
    : deliveries[carrier].map(({ code, name, estimate, price }) => ({
        text: name,
        value: code,
        date: freight[estimate],
        price,
      }));

export class DeliveryOptions extends define(Radio, {
  type: 'om_form_delivery_options',
  settings: { name: 'SHIP_METHOD', errorName: 'Shipping Method', required: true },
}) {
  /**
   * The price is compared with `undefined`, not tested for truth, so a price of 0 would still be
   * shown.
   */
  protected override content({ text, date, price }: DeliveryOption) {
    return html`<span class="main"
      ><span>${text}</span>${
        date ? html`<span class="good small">Est. Delivery ${dayOfArrival(date)}</span>` : nothing
      }${price === undefined ? nothing : html`<span class="amount">${formatMoney(price)}</span>`}</span
    >`;
  }
}

interface CarrierOption extends Option<string> {
  readonly icon?: IconName;
}

const carriers: readonly CarrierOption[] = [
  { text: 'UPS', value: 'UPS', icon: 'ups' },
  { text: 'FedEx', value: 'FED_EX', icon: 'fedex' },
];
/**
 * "Existing" has no icon and is therefore drawn as text. It stands for accounts on file, for which
 * `deliveryOptions` gives an empty list.
 */
export const withExisting: readonly CarrierOption[] = [{ text: 'Existing', value: 'OTHER' }, ...carriers];

/** Whose account the goods travel on; customers of a branch may have one that the company knows. */
export class CarrierSelection extends define(Radio, {
  type: 'om_form_carrier_selection',
  settings: { name: 'FREIGHT_ACCOUNT_TYPE', errorName: 'Carrier', across: true, options: carriers },
}) {
  /**
   * The icon replaces the name, so the label is what tells a screen reader which carrier it is.
   */
  protected override content({ text, icon: name }: CarrierOption) {
    return name
      ? html`<span class="carrier" role="img" aria-label=${text}>${icon(name)}</span>`
      : html`<span>${text}</span>`;
  }
}
