import { any, number, record, recordOf, storeOf, text, type Field } from '../../data/record';
import type { AnyReply } from '../../data/request/operation';
import type { Params } from '../../data/store';
import { FacetCategories } from './facet';
import { Manufacturer, Manufacturers } from './manufacturer';
import { CsnProducts, Products } from './products';
import { BrandTaxonomies, joined, Taxonomies, Taxonomy } from './taxonomy';

/** Tells which page shows a reply. */
export type ReplyType = 'PRIMARY_TAXONOMY_LIST' | 'TAXONOMY_PAGE' | 'BRAND_LANDING_PAGE' | 'ITEM_LIST';

const lists = ['itemList', 'csnList', 'manufacturerList', 'taxonomyList'] as const;
const allowNull = true;

/** What the catalogue answered; a list that is empty is null. */
export class SolrResponse extends record('catalogue reply', {
  type: text() as Field as Field<ReplyType | ''>,
  itemCount: number(),
  itemList: storeOf(() => Products, { allowNull }),
  csnList: storeOf(() => CsnProducts, { allowNull }),
  facets: storeOf(() => FacetCategories, { allowNull }),
  manufacturerDoc: recordOf(() => Manufacturer, { allowNull }),
  manufacturerList: storeOf(() => Manufacturers, { allowNull }),
  taxonomyList: storeOf(() => Taxonomies, { allowNull }),
  taxonomyListsByLevelOne: storeOf(() => BrandTaxonomies, {
    allowNull,
    mapping: ({ taxonomyListsByLevelOne }) => joined(taxonomyListsByLevelOne),
  }),
  taxonomyRoot: recordOf(() => Taxonomy, { allowNull }),
  /** What was searched for; its lists ask for the same again. */
  searchParams: any<Params>({ default: {} }),
  searchTerm: text(),
  /** Name of the product whose substitutes were asked for. */
  substitution: text(),
}) {
  /** A reply to a search with these parameters. */
  static answerTo(params: Params, reply: object) {
    const { page: _, start: _start, limit: _limit, id: _id, ...searchParams } = params;
    const { searchParams: echoed } = reply as { searchParams?: Params };
    const response = SolrResponse.read({ ...reply, searchParams, searchTerm: echoed?.searchTerm });
    for (const name of lists) response[name]?.setParams(searchParams);
    const { manufacturerDoc: brand } = response;
    if (brand) {
      const { mfrCtlNo, manufacturerName: mfrName } = brand;
      response.taxonomyListsByLevelOne?.setParams({ ...searchParams, mfrCtlNo, mfrName });
    }
    if (response.itemList) response.itemList.totalCount = response.itemCount;
    return response;
  }

  /** The products were loaded again: what the reply has beside them is newer too. */
  renew({ facets, csnList }: AnyReply, isFirstPage: boolean) {
    this.set({ itemCount: this.itemList!.totalCount, facets, ...(isFirstPage && { csnList }) });
    this.csnList?.setParams(this.searchParams);
  }
}
