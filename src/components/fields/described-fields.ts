import type { DataRecord } from '../../data/record';
import { bound, define, Display, element, html, type ElementConfig } from '../../foundation/component';
import { formatMoney, formatNumber, formatPercent, formatQuantity } from '../../foundation/number';
import { isEmpty } from '../../foundation/values';
import './described-fields.css';
import { workOut, type Formula } from './formulas';
import { Input } from './input';
import { InputGroup } from './input-group';
import { endInTime, OwnComma, withoutGroups } from './own-comma';
import { replaceWhenTapped } from './replace-when-tapped';
import { Text } from './text';
import { hasDecimalComma } from './typed-field';

/** An input as the server describes it. */
export interface Described {
  /** Under which its value stands in the record. */
  readonly name: string;
  readonly label: string;
  readonly kind: 'text' | 'lookup' | 'formula';
  readonly isRequired?: boolean;
  readonly initial?: string;
  readonly formula?: string;
  readonly decimals?: number | null;
  /** Must match the text at any time, or once it is finished. */
  readonly whileTyped?: RegExp | null;
  readonly pattern?: RegExp | null;
  readonly minLength?: number | null;
  readonly maxLength?: number | null;
  readonly isNumber?: boolean;
  readonly format?: 'money' | 'percent';
}

/** A formula may divide by three. */
const mostDecimals = 4;

/** A number as people read it, with what somebody has typed behind its point; other texts as they are. */
export function describedText({ format, isNumber }: Described, value: unknown): string {
  if (isEmpty(value)) return '';
  if (format === 'percent') return formatPercent(value);
  if (format === 'money') return formatMoney(value);
  return isNumber ? formatQuantity(formatNumber(value, { decimals: mostDecimals })) : String(value);
}

class WorkedText extends define(Display, { type: 'worked_text' }) {
  override template(text: string) {
    return html`${text}`;
  }
}

/** Shows what a formula has made of other fields. */
class Worked extends define(Input, {
  type: 'worked',
  settings: { text: '' },
  eConfig: { output: element(WorkedText) },
}) {
  static bindings = { output: { data: (me: Worked) => me.getText() } };
}

/** What the record came with may stay as it is. */
const matches =
  (pattern: RegExp, before: unknown) =>
  (value: unknown): true | string =>
    value === before || pattern.test(String(value)) || 'Must be in the correct format';

/** Neither servers nor people write the zeros of "0.75" or "12.00", for which the pattern or the length may ask. */
function inFull(value: unknown, { pattern, whileTyped, minLength }: Described) {
  const isWhole = (text: string) =>
    text.length >= (minLength ?? 0) && ((pattern ?? whileTyped)?.test(text) ?? true);
  if (isEmpty(value) || isWhole(String(value))) return value;
  const texts = [0, 1, 2, 3, 4].map((decimals) => Number(value).toFixed(decimals));
  return texts.find((text) => Number(text) === Number(value) && isWhole(text)) ?? value;
}

/** What a number may be while it is typed, also with commas. */
class WithCommas extends RegExp {
  override test(text: string) {
    return [text.replaceAll(',', ''), text.replace(',', '.')].some((each) => super.test(each));
  }
}

/** The same where a point is written for a comma: with three digits behind it, it may set thousands apart. */
class WithPoints extends RegExp {
  /** What was typed as the number that the pattern takes: "1.250" is 1250 where there are two decimals at most. */
  read(text: string) {
    const thousands = text.replace(/^([1-9]\d{0,2})\.(?=\d{3}$)/, '$1');
    return [text, withoutGroups(text), thousands].find((each) => super.test(each));
  }
  override test(text: string) {
    return this.read(text) !== undefined;
  }
}

/** A number whose text is the value, without what people type to set thousands apart. */
class Figure extends define(Text, {
  type: 'described_figure',
  settings: { described: null as Described | null },
}) {
  static inputMode = 'decimal';
  readonly #comma = new OwnComma();

  protected override ready() {
    super.ready();
    endInTime(this, () => !this.getWholeFilter()!.test('1.'));
    replaceWhenTapped(this);
  }

  protected override whileTyped(text: string) {
    this.#comma.hear(text, this.format(this.getValue()));
    return super.whileTyped(text);
  }
  protected override left() {
    this.#comma.forget();
    const { hitch } = this;
    this.setValue(inFull(this.getValue(), this.getDescribed()!) as string);
    // With its cents, it is still not what was typed.
    if (hitch) this.refuse(hitch);
    super.left();
  }
  protected override parse(text: string) {
    const filter = this.getWholeFilter()!;
    if (filter instanceof WithPoints) return filter.read(text) ?? text;
    let read = this.#comma.read(text);
    // Further decimals aren't taken behind a comma either.
    while (read.includes('.') && !filter.test(read)) read = read.slice(0, -1);
    return filter.test(read) ? read : text.replaceAll(',', '');
  }

  /** The filter does it: the browser would count commas and points. */
  protected override limit() {}
}

/**
 * Inputs that a server describes, for values of a record that no class declares. What formulas make of the others
 * stands in the record too.
 */
export class DescribedFields extends define(InputGroup, {
  type: 'described_fields',
  settings: {
    fields: [] as readonly Described[],
    record: null as DataRecord | null,
    /** Makes the input of a value that is looked up at the server. */
    lookup: null as ((field: Described) => ElementConfig<Input>) | null,
  },
}) {
  static css = 'form tight';
  #made: readonly Input[] = [];

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getFields(), this.getRecord()] as const,
      ([fields, record]) => {
        for (const each of this.#made) each.end();
        this.#made = record ? fields.map((each) => this.#make(each, record)) : [];
      },
    );
    this.follow(
      () => this.#results,
      (results) => void this.getRecord()?.set(results),
    );
  }

  get #results() {
    const record = this.getRecord();
    const formulas = this.getFields().filter(
      (each): each is Described & Formula => each.kind === 'formula' && !!each.formula,
    );
    return record ? workOut(formulas, (name) => record.get(name)) : {};
  }

  /** With all the decimals that it was made with, which a text about it may round. */
  #worked(field: Described) {
    const result = this.#results[field.name] ?? '';
    if (field.format === 'money') return describedText(field, result);
    return result && field.format === 'percent' ? `${result}%` : result;
  }

  #make(field: Described, record: DataRecord): Input {
    const { name, label, isRequired = false, initial, pattern, kind } = field;
    if (initial && isEmpty(record.get(name))) record.setAny(name, initial);
    // A field of the record may make a number of it, which says less than the text: "12." or "12.50".
    let typed: string | undefined;
    const text = () => (kind === 'formula' ? this.#results[name] : typed);
    const shared = {
      name,
      errorName: label,
      required: isRequired,
      validators: pattern ? [matches(pattern, record.phantom ? null : record.get(name))] : [],
      value: bound(
        () => {
          const value = record.get(name) ?? '';
          const shown = text();
          if (typeof value === 'number' && Number(shown || NaN) === value) return shown;
          return value === typed || !field.isNumber ? value : inFull(value, field);
        },
        (value) => {
          typed = String(value);
          record.setAny(name, value);
        },
      ),
    };
    if (kind === 'formula')
      return this.add(Worked, {
        ...shared,
        label,
        text: bound(() => this.#worked(field)),
      });
    const given = { ...shared, placeholder: isRequired ? label : `${label} (Opt)` };
    const lookup = kind === 'lookup' && this.getLookup()?.(field);
    if (lookup) return this.add(lookup.kind as new () => Input, { ...lookup.given, ...given } as object);
    const { whileTyped = null } = field;
    const isFigure = field.isNumber && whileTyped;
    const Grouped = hasDecimalComma() ? WithPoints : WithCommas;
    return this.add(isFigure ? Figure : Text, {
      ...given,
      ...(isFigure && { described: field }),
      wholeFilter: isFigure ? new Grouped(whileTyped) : whileTyped,
      minLength: field.minLength ?? 0,
      maxLength: field.maxLength ?? null,
    });
  }
}
