import { any } from '../../data/record';
import { element } from '../../foundation/component';
import { SimpleSort, type SortValue } from './simple-sort';

/** The field of a sort record that asks for one of a few fields, by the names that people read; none at first without `property`. */
export const sortField = (options: Readonly<Record<string, string>>, property = '') =>
  any<SortValue>({
    // What nobody has sorted yet runs from A to Z once they do.
    default: { property, direction: property ? 'DESC' : 'ASC' },
    isSort: true,
    inputConfig: element(SimpleSort, {
      defaultOption: null,
      optionItems: Object.entries(options).map(([value, text]) => ({ value, text })),
    }),
  });
