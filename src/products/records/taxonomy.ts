import { boolean, each, number, record, storeOf, text } from '../../data/record';
import { store, type StoreClass } from '../../data/store';
import { searchSource } from '../operations';
import { pictureAddress, textList, translated, translations } from './texts';

/** A category, with those below it. */
export class Taxonomy extends record('product category', {
  id: number({ allowNull: true }),
  bannerImagePath: text({ convert: (path) => path.replace(/^\//, '') }),
  childTaxonomyDocuments: storeOf((): StoreClass<Taxonomy> => Taxonomies),
  displayOrder: number(),
  ...each(textList, ['displayableAttributeNames', 'facetableAttributeNames', 'topSellingItemNos']),
  imagePath: text({ convert: pictureAddress }),
  ...each(boolean(), ['isBrowsable', 'isHazardous', 'isIndustrial', 'leafNode']),
  nodeItemFacetPath: text(),
  nodeLevel: number(),
  ...each(translations(), ['nodeDescriptions', 'nodeNames', 'nodePaths']),
}) {
  get nodeDescription() {
    return translated(this.nodeDescriptions);
  }

  get nodeName() {
    return translated(this.nodeNames);
  }

  /** The names from the top to this category, between ">". */
  get nodePath() {
    return translated(this.nodePaths);
  }
}

export const Taxonomies = store({ model: Taxonomy, source: searchSource('taxonomyList') });

type Row = { readonly id?: unknown };

/** One list of the categories that come grouped by those of the first level. */
export function joined(lists: Readonly<Record<string, readonly Row[]>> | readonly Row[]) {
  if (Array.isArray(lists)) return lists;
  const rows = Object.values(lists ?? {})
    .flat()
    .filter(Boolean);
  return rows.filter((row, at) => row.id == null || rows.findIndex(({ id }) => id === row.id) === at);
}

/** Those in which a brand has products. */
export const BrandTaxonomies = store({
  model: Taxonomy,
  source: searchSource('rows', {
    complete: ({ taxonomyListsByLevelOne }) => ({ rows: joined(taxonomyListsByLevelOne) }),
  }),
});
