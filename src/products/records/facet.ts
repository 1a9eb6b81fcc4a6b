import { any, boolean, number, record, storeOf, text } from '../../data/record';
import { store, type Store } from '../../data/store';
import { user } from '../../data/session/current';

/** "Color|Red:12" and "materials/Red" are shown as "Red". */
function shortText(value: string): string {
  const from = value.includes('|') ? value.lastIndexOf('|') : value.lastIndexOf('/');
  return value.slice(from + 1).split(':')[0]!;
}

/** One value by which products can be narrowed down, such as a brand or a bore. */
export class Facet extends record('facet', {
  appliedToSearch: boolean(),
  itemCount: number(),
  value: any<string>(),
}) {
  get display(): string {
    return typeof this.value === 'string' ? shortText(this.value) : this.value;
  }

  get selectedCount() {
    return this.appliedToSearch ? 1 : 0;
  }
}

export const Facets = store({ model: Facet });

export class FacetCategory extends record('facet category', {
  displayName: text(),
  /** Under which the chosen values are sent. */
  name: text(),
  values: storeOf(() => Facets),
}) {
  get selectedCount() {
    return this.values.allRows.filter((facet) => facet.appliedToSearch).length;
  }
}

const languageOf = (name: string) => /_(en|es|fr)$/.exec(name)?.[1] ?? user.language;

/** Those for the person's language. */
export const FacetCategories = store({
  model: FacetCategory,
  filters: [
    {
      property: 'name',
      filterFn: ({ name }: FacetCategory) => name !== 'TAXONOMY' && languageOf(name) === user.language,
    },
  ],
});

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
