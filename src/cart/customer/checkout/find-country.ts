import { validCodes } from '../../../data/code-lists/valid-codes';
import type { Address } from '../../../data/common/address';

/** Stored addresses have only the name of their country; forms and invoices want its code. */
export async function findCountry(address: Address) {
  const name = address.COUNTRY_NAME.toUpperCase();
  if (address.COUNTRY || !name) return;
  const countries = validCodes.getCodes('valid_codes_country_codes')!;
  await countries.refreshCodes();
  const country = countries.allRows.find(({ DISPLAY }) => DISPLAY.toUpperCase() === name);
  if (country) address.COUNTRY = country.CODE;
}
