import { html as page, svg as drawing } from 'lit-html';

const shown = (value: unknown) => (value === false ? '' : value);

/**
 * Templates in which a condition that doesn't hold prints nothing: `${isNew && icon('star')}`. An attribute's whole
 * value is left alone, as in `aria-expanded=${isOpen}`.
 */
const lenient =
  <Tag extends typeof page | typeof drawing>(tag: Tag) =>
  (strings: TemplateStringsArray, ...values: unknown[]) => {
    for (let i = 0; i < values.length; i++) {
      const value = values[i];
      if (value === false && !strings[i]!.endsWith('=')) values[i] = '';
      else if (Array.isArray(value) && value.includes(false)) values[i] = value.map(shown);
    }
    return tag(strings, ...values) as ReturnType<Tag>;
  };

export const html = lenient(page);
export const svg = lenient(drawing);
