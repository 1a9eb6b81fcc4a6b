/*
 * Edits the telephone numbers of an address record, as a form of its own: phone and extension
 * share a row at three to two, with the fax below. None of the three is marked as required.
 */
import { Address } from '../../data/common/address';
import { define, element } from '../../foundation/component';
import { Extension, FieldRow, inputsOf, Phone as PhoneField } from '../fields';

const address = inputsOf(Address);

/**
 * The field is imported as `PhoneField` because the panel itself is called `Phone`.
 */
export class Phone extends define(address.Form, {
  type: 'field_panel_phone',
  eConfig: {
    row: element(FieldRow),
    txtPhone: address(PhoneField, 'PHONE', {
      placeholder: 'Phone',
      errorName: 'Phone Number',
      autocomplete: 'tel',
      flex: 3,
    }),
    txtExt: address(Extension, 'PHONE_EXT', {
      placeholder: 'Ext.',
      errorName: 'Phone Ext.',
      autocomplete: 'tel-extension',
      flex: 2,
    }),
    txtFax: address(PhoneField, 'FAX', { placeholder: 'Fax', errorName: 'Fax Number' }),
  },
  eLayout: [{ name: 'row', children: ['txtPhone', 'txtExt'] }, 'txtFax'],
}) {}
