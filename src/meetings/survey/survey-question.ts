/*
 * Builds one survey question from a description of its header, rows and inputs. Each input gets
 * its component from kinds and a value bound to one member of one entry in the answers. A new
 * value isn't stored here but goes to the answer callback, so the owner has to set changed answers
 * before the input can show them.
 */
import { InputGroup } from '../../components/fields/input-group';
import { bound, Container, define, Display, html } from '../../foundation/component';
import type { InputRow, QuestionInputs, SurveyInput } from './inputs';
import { kinds } from './kinds';
import type { Entry } from './response';
import './survey.css';

class Words extends define(Display, { type: 'survey_words', settings: { words: [] as readonly string[] } }) {
  override template() {
    // An empty word still gets its span, so the words after it keep their column: ['', 'Good'] has
    // 'Good' in the second.
    return html`${this.getWords().map((each) => (each ? html`<span>${each}</span>` : html`<span></span>`))}`;
  }
}

/** What of an input its component doesn't take as it stands. */
const ownNames = new Set([
  'kind',
  'entry',
  'member',
  'onlyWithOther',
  'initial',
  'marks',
  'glyph',
  'glyphColor',
  'pattern',
  'accept',
]);

/** One question with its inputs, which write into the answers. */
export class SurveyQuestion extends define(InputGroup, {
  type: 'survey_question',
  settings: {
    asked: null as QuestionInputs | null,
    answers: {} as Readonly<Record<string, Entry>>,
    answer: null as ((entry: string, member: string, value: unknown) => void) | null,
  },
}) {
  static css = 'question';

  protected override ready() {
    super.ready();
    const { label, header, rows } = this.getAsked()!;
    this.setLabel(label);
    if (header.length)
      this.#cells(this.add(Words, { words: header, cls: 'cells header-row' }), header.length);
    for (const row of rows) this.#addRow(row, header.length);
  }

  #cells(row: Container | Display, count: number) {
    row.el.style.setProperty('--cells', String(count));
  }

  #addRow({ text, inputs, layout }: InputRow, columns: number) {
    const isRated = inputs.some(({ kind }) => kind === 'rating');
    const row = this.add(Container, { cls: isRated ? 'rated' : layout });
    // The header's length comes first, so that rows line up with it. Without a header the row
    // counts its own cells: two inputs and a text make 3. Rated rows get no count.
    if (layout === 'cells' && !isRated) this.#cells(row, columns || inputs.length + (text ? 1 : 0));
    if (text) row.add(Words, { words: [text], cls: 'row-name' });
    for (const each of inputs) this.#addInput(row, each, layout);
  }

  #addInput(row: Container, input: SurveyInput, layout: InputRow['layout']) {
    const { kind, entry, member, onlyWithOther, initial } = input;
    const { component, settings: more, shown, answered } = kinds[kind];
    // Whatever isn't listed in ownNames goes to the component as a setting under the same name.
    const own = Object.entries(input).filter(([name]) => !ownNames.has(name));
    const isOther = () => this.getAnswers().single?.choice_id === 'other';
    const answerOf = () => this.getAnswers()[entry]?.[member] ?? null;
    // Later spreads win: settings from kinds replace those of the input, and for own words the
    // bound required and maxLength replace the fixed ones. Those three bindings follow the current
    // choice, so the field appears and becomes required only while 'other' is chosen.
    const given = {
      ...Object.fromEntries(own),
      ...more?.(input),
      ...(layout === 'cells' && kind === 'radio' && { across: true }),
      value: bound(
        () => (shown ? shown(answerOf(), input) : answerOf()),
        (value) => this.getAnswer()!(entry, member, answered ? answered(value, input) : value),
      ),
      ...(onlyWithOther && {
        hidden: bound(() => !isOther()),
        required: bound(() => !!input.required && isOther()),
        // Nobody can shorten what they don't see.
        maxLength: bound(() => (isOther() ? input.maxLength : null)),
      }),
    };
    row.add(component, given);
    // Whoever needn't answer says nothing with a thumb that begins at 0.
    const isAnswer = typeof initial === 'number' && (initial !== 0 || input.required);
    // An initial 5 is written even if the question is optional, a 0 only if it is required. An
    // answer that exists already is left alone.
    if (isAnswer && answerOf() === null) this.getAnswer()!(entry, member, initial);
  }
}
