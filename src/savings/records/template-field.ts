import { each, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import type { Described } from '../../components/fields/described-fields';
import { templateFields } from '../operations';

/** How often a part of a mask may come: "{2}", "{1,7}", or "{3,}" without an upper bound. */
const counts = /\{(\d+)(?:(,)(\d*))?\}/g;
const point = /\\\./g;
/** Its parts that come exactly once, such as a point or a letter; those with a count are passed over. */
const single = /(?:\[[^\]]*\]|\\.)[{?*+]|(\[[^\]]*\]|\\.|[-/ A-Za-z])(?![{?*+])/g;

/** Whoever has typed "12" hasn't come to the point yet. */
const begun = (filter: string) =>
  filter.replace(single, (all, part) => (part ? `(?:${part}|$)` : all)).replace(/\{\d+,\}/g, '*');

const matching = (pattern: string) => {
  try {
    return pattern ? new RegExp(`^(?:${pattern})$`) : null;
  } catch {
    return null;
  }
};

/** One input that a code of cost savings asks for. */
export class TemplateField extends record('cost savings template field', {
  ...each(text(), ['COLUMN_NAME', 'DATA_TYPE', 'DEFAULT_VALUE', 'DESCRIPTION', 'DISPLAY_NAME', 'EXPRESSION']),
  ...each(text(), ['INPUT_MASK', 'IS_EXPRESSION', 'REQUIRED', 'VAS_CODE', 'VALIDATION_REGEX']),
}) {
  /** The mask for a value that is still being typed: each of its parts may be short. */
  get INPUT_FILTER() {
    return this.INPUT_MASK.replace(counts, (all, least: string, comma?: string, most?: string) =>
      comma && !most ? all : `{0,${comma ? most : least}}`,
    );
  }

  /** Of what is worked out, how many decimals. */
  get INPUT_PRECISION(): number | null {
    const [, most] = /\\\.\[0-9\]\{0,(\d+)\}/.exec(this.INPUT_FILTER) ?? [];
    return this.IS_EXPRESSION && most ? Number(most) : null;
  }

  get MIN_LENGTH(): number | null {
    return this.#length(true);
  }
  get MAX_LENGTH(): number | null {
    return this.#length(false);
  }

  /** A decimal point counts itself, for the shortest value only where something must follow. */
  #length(isLeast: boolean): number | null {
    let sum = isLeast ? 0 : (this.INPUT_MASK.match(point)?.length ?? 0);
    for (const { 1: least, 2: comma, 3: most, index } of this.INPUT_MASK.matchAll(counts)) {
      if (comma && !most) continue;
      const count = Number(isLeast || !comma ? least : most);
      const before = this.INPUT_MASK.slice(0, index);
      const isBehindPoint = isLeast && count > 0 && /\\\.[^{}]*$/.test(before);
      sum += count + Number(isBehindPoint);
    }
    return sum || null;
  }

  get IS_NUMBER() {
    return ['DECIMAL', 'INT', 'EXPRESSION'].includes(this.DATA_TYPE);
  }
  get IS_PERCENT() {
    return this.IS_NUMBER && /PCT|PERCENT/.test(this.COLUMN_NAME);
  }
  get IS_MONEY() {
    return this.IS_NUMBER && /PRICE|COST/.test(this.COLUMN_NAME);
  }

  /** The input that it stands for. */
  get input(): Described {
    const isWorked = this.DATA_TYPE === 'EXPRESSION';
    return {
      name: this.COLUMN_NAME,
      label: this.DISPLAY_NAME,
      kind: isWorked ? 'formula' : this.DATA_TYPE === 'FASTFIND' ? 'lookup' : 'text',
      isRequired: this.REQUIRED === 'Y',
      initial: this.DEFAULT_VALUE,
      formula: this.EXPRESSION,
      decimals: this.INPUT_PRECISION,
      whileTyped: matching(begun(this.INPUT_FILTER)),
      pattern: matching(isWorked ? this.INPUT_FILTER : this.VALIDATION_REGEX),
      minLength: this.MIN_LENGTH,
      maxLength: this.MAX_LENGTH,
      isNumber: this.IS_NUMBER,
      format: this.IS_PERCENT ? 'percent' : this.IS_MONEY ? 'money' : undefined,
    };
  }
}

export const TemplateFields = store({ model: TemplateField, source: serverSource(templateFields) });
