import { boolean, number, text, type Field } from '../../../data/record';

const worked = <T>(field: Field<T>, compute: Field<T>['compute']): Field<T> => ({
  ...field,
  persist: false,
  compute,
});

/**
 * Orders and lines have their amounts twice, as the server works them out: in the customer's (commercial) currency
 * and in that of the location (functional). These fields say which are shown.
 */
export const currencies = {
  /** "C" or "F". */
  displayCurrencyType: text({ default: 'C', persist: false }),
  commercialCurrencyCd: text({ default: 'USD' }),
  useCommercialCurrency: worked(boolean(), (of) => of.get('displayCurrencyType') === 'C'),
  useFunctionalCurrency: worked(boolean(), (of) => of.get('displayCurrencyType') === 'F'),
  displayCurrencyCd: worked(text(), (of) =>
    of.get(of.get('useFunctionalCurrency') ? 'functionalCurrencyCd' : 'commercialCurrencyCd'),
  ),
};

/** The amount in the currency that is shown. */
export const shown = (commercial: string, functional: string): Field<number> =>
  worked(number(), (of) => of.get(of.get('useFunctionalCurrency') ? functional : commercial));
