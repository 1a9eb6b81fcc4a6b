import { any } from '../../data/record';
import { element } from '../../foundation/component';
import { SimpleSort } from './simple-sort';

/** The field of a sort record that asks for one of a few fields, by the names that people read; none at first without `property`. */
export const sortField = (options: Readonly<Record<string, string>>, property = '') =>
  any({
    default: { property, direction: 'DESC' },
    isSort: true,
    inputConfig: element(SimpleSort, {
      defaultOption: null,
      optionItems: Object.entries(options).map(([value, text]) => ({ value, text })),
    }),
  });
