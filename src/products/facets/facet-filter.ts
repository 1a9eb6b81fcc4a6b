import type { Store } from '../../data/store';
import type { FacetCategory } from '../records/facet';

export type FacetFilter = Readonly<Record<string, readonly string[]>>;

/** What is chosen, by category, as the server takes it; null when nothing is. */
export function generateFacetFilter(categories: Store<FacetCategory>): FacetFilter | null {
  const chosen = categories.rows.filter((category) => category.selectedCount);
  const valuesOf = ({ values }: FacetCategory) =>
    values.getWhereSource('appliedToSearch', true).map((facet) => facet.value);
  return chosen.length
    ? Object.fromEntries(chosen.map((category) => [category.name, valuesOf(category)]))
    : null;
}
