import type { Source } from '../../data/store/source';
import { askedAgain } from './asked-again';

/**
 * Orders by their PO number, under the parameter's name. Customers give it to a checkout that takes only letters and digits,
 * and look for it as it stands in their books: what isn't found is looked for as the checkout took it.
 */
export const byPoNumber = (source: Source, name: string): Source =>
  askedAgain(source, (params) => {
    const written = params[name];
    const taken = typeof written === 'string' && written.replace(/[^\dA-Za-z]/g, '');
    return taken && taken !== written ? { ...params, [name]: taken } : null;
  });
