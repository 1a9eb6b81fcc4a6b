import type { Params, Source } from '../../data/store/source';

/** Asks once more, in another way, where nothing was found; `change` answers null where there is none. */
export const askedAgain = (source: Source, change: (params: Params) => Params | null): Source => ({
  ...source,
  async load(asked) {
    const loaded = await source.load(asked);
    const params = loaded.success && !loaded.rows.length && change(asked.params);
    return params ? source.load({ ...asked, params }) : loaded;
  },
});
