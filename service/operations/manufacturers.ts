/*
 * Offers manufacturers and product groups for selection, read from the brands and the catalogue.
 * Groups come either as a flat list for one manufacturer or as a two-level tree of categories, and
 * both take their labels from `groupName`.
 */
import { brands, findBrand } from '../company/products/brands.ts';
import { catalogue, contents, type Line } from '../company/products/catalogue.ts';
import { type Operations, page } from '../operation.ts';

/** Manufacturers and product groups, as forms offer them. */
export const manufacturers: Operations = {
  'Manufacturer.List': {
    answer: () => ({
      success: true,
      manufacturers: brands.map(({ number, name }) => ({ mfrCtlNo: number, name: name.toUpperCase() })),
    }),
  },
  'Manufacturer.Search': {
    required: ['query'],
    answer(call) {
      // Compared in capitals with the whole "number - NAME" text, so a part of either finds the
      // row. An empty query matches every manufacturer.
      const wanted = (call.params.query ?? '').toUpperCase();
      const rows = brands
        .map(({ number, name }) => ({
          MFR_CTL_NO: number,
          MFR_NAME: name.toUpperCase(),
          MFR_DISPLAY_LIST: `${number} - ${name.toUpperCase()}`,
        }))
        .filter((row) => row.MFR_DISPLAY_LIST.includes(wanted));
      return page(call, rows);
    },
  },
  'Manufacturer.ProductGroupsByMFR': {
    required: ['mfrCtlNo'],
    answer(call) {
      // An unknown number gives an empty page and no refusal, since the filter then drops every
      // line.
      const brand = findBrand(call.params.mfrCtlNo);
      const rows = lines()
        .filter(({ family }) => brand && family.brands.includes(brand.name))
        .map((line) => ({ theValue: line.group, theDisplayText: groupName(line) }));
      return page(call, rows);
    },
  },
  /** A bare list: the nodes below "All Product Groups". */
  'ValidCodesList.ProductGroups': {
    answer() {
      // The set keeps categories in the order they first appear, and ids are numbered by that
      // position: the first is C01. A new category placed earlier shifts the ids after it.
      const categories = new Set(lines().map(({ path }) => path[0]!));
      return [...categories].map((name, index) => ({
        id: `C${String(index + 1).padStart(2, '0')}`,
        text: name.toUpperCase(),
        leaf: false,
        cls: 'folder',
        icon: '',
        children: lines()
          .filter(({ path }) => path[0] === name)
          .map((line) => ({ id: line.group, text: groupName(line), leaf: true, cls: 'file', icon: '' })),
      }));
    },
  },
};

function lines(): readonly Line[] {
  return catalogue.get(contents).lines;
}

/**
 * The label is the last step of the path, which must not be empty.
 */
function groupName({ path }: Line): string {
  return path.at(-1)!.toUpperCase();
}
