import type { Source } from '../../data/store/source';

/**
 * Orders by their PO number, under the parameter's name. Customers give it to a checkout that takes only letters and digits,
 * and look for it as it stands in their books: what isn't found is looked for as the checkout took it.
 */
export const byPoNumber = (source: Source, name: string): Source => ({
  ...source,
  async load(asked) {
    const loaded = await source.load(asked);
    const written = asked.params[name];
    const taken = typeof written === 'string' && written.replace(/[^\dA-Za-z]/g, '');
    if (!loaded.success || loaded.rows.length || !taken || taken === written) return loaded;
    return source.load({ ...asked, params: { ...asked.params, [name]: taken } });
  },
});
