export { Address } from './address';
export { AddressForm } from './address-form';
export { Confirm } from './confirm';
export { PaymentCard } from './payment-card';
export { PaymentCardCvv, PaymentCardMonth, PaymentCardType, PaymentCardYear } from './payment-fields';
export { Phone } from './phone';
export { PostalCode } from './postal-code';
