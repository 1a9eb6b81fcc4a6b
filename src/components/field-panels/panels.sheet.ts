/*
 * Sets out specimens of the field panels: an address with its lines filled in, the card panel once
 * empty and once with a stored card, and a confirmation whose input asks for a password.
 */
import { Address as AddressRecord } from '../../data/common/address';
import { PaymentCard as CardRecord } from '../../data/common/payment-card';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { Address } from './address';
import { Confirm } from './confirm';
import { PaymentCard } from './payment-card';

const home = new AddressRecord({
  NAME: 'Mill',
  LINE_1: '7 Quarry Lane',
  CITY: 'Ridgeport',
  POSTAL_CODE: '30318',
});
/**
 * Sixteen stars and four digits make twenty characters, more than the sixteen that the panel's
 * number input takes from typing.
 */
const stored = new CardRecord({ TYPE: 'VISA', NUMBER: '*'.repeat(16) + '1234', DISPLAY_NAME: 'Plant card' });

export default [
  specimen('Address', Address, { value: home }, {}, true),
  specimen('New card', PaymentCard, {}, {}, true),
  specimen('Stored card', PaymentCard, { value: stored }, {}, true),
  specimen('Confirmation', Confirm, { input: { placeholder: 'Password' } }, {}, true),
] satisfies Specimen[];
