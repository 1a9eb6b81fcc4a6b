import { any, boolean, number, record, storeOf, text } from '../../data/record';
import { store } from '../../data/store';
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
