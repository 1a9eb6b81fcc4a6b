/**
 * Holds a survey of two pages as nested plain objects, built once when the module loads.
 * question() wraps a heading and its kind, entries() turns texts into numbered rows or choices,
 * and both let extra fields override their defaults. Ids are written by hand, so nothing but their
 * spacing keeps them apart. Part leaves the shape of a question open, so the compiler does not
 * check its fields.
 */
type Part = Readonly<Record<string, unknown>>;

export interface SurveyPage {
  readonly id: string;
  readonly position: number;
  readonly title: string;
  readonly questions: readonly Part[];
}

/**
 * Ids count up from `first`, positions from 1: three texts from 121 on get 121 to 123. The next
 * list of the same question has to start beyond that, as the choices at 126 do.
 */
const entries = (first: number, texts: readonly string[], more: Part = {}) =>
  texts.map((text, at) => ({ id: String(first + at), text, position: at + 1, visible: true, ...more }));

/**
 * The kind holds family and subtype with one space between: 'matrix rating' becomes matrix and
 * rating. As `more` is spread last, it can replace even `required: null`.
 */
const question = (id: string, position: number, heading: string, kind: string, more: Part = {}) => {
  const [family, subtype] = kind.split(' ');
  return { id, position, family, subtype, headings: [{ heading }], visible: true, required: null, ...more };
};

/**
 * Spread into a question, this takes the place of its null.
 */
const required = { required: { text: 'This question requires an answer.', type: 'all' } };
/**
 * Brings a whole display_options object; a second one in the same question would replace it, not
 * merge with it.
 */
const stars = { display_options: { display_type: 'emoji', display_subtype: 'star' } };

/** At least one question of every family. */
export const allPages: readonly SurveyPage[] = [
  {
    id: '1',
    position: 1,
    title: 'The day',
    questions: [
      question('11', 1, 'How much of the day was useful to you?', 'single_choice vertical', {
        ...required,
        answers: {
          choices: entries(111, ['All of it', 'Most of it', 'Very little of it']),
          other: { id: '119', text: 'Something else', is_answer_choice: true, visible: true, num_lines: 1 },
        },
      }),
      question('12', 2, 'How did you like the event?', 'matrix rating', {
        ...stars,
        answers: {
          rows: entries(121, ['Venue', 'Exhibits', 'Technical presentations']),
          choices: entries(126, ['1', '2', '3', '4', '5']),
        },
      }),
      question('13', 3, 'Which topics do you want to hear about next year?', 'multiple_choice vertical', {
        answers: {
          choices: entries(131, ['Condition monitoring', 'Lubrication', 'Drives for conveyors']),
          other: { id: '139', text: 'Another topic', visible: true, num_lines: 2, num_chars: 200 },
        },
      }),
      question('14', 4, 'Was there enough time?', 'matrix single', {
        answers: {
          rows: entries(141, ['For talks', 'For questions']),
          choices: entries(146, ['Yes', 'No']),
        },
      }),
    ],
  },
  {
    id: '2',
    position: 2,
    title: 'You',
    questions: [
      question('21', 1, 'How many people came with you?', 'open_ended single', {
        validation: { type: 'integer', min: '0', max: '50' },
      }),
      question('22', 2, 'How likely are you to come again?', 'open_ended single', {
        display_options: { display_type: 'slider', custom_options: { starting_position: 5, step_size: 1 } },
        validation: { type: 'integer', min: 0, max: 10 },
      }),
      question('23', 3, 'When may we call you?', 'datetime both', {
        answers: { rows: entries(231, ['Call']) },
      }),
      question('24', 4, 'How do we reach you?', 'demographic us', {
        answers: {
          rows: [
            ...entries(241, ['Name'], { type: 'name', required: true }),
            ...entries(242, ['Email'], { type: 'email', required: false }),
            ...entries(243, ['State'], { type: 'state', required: false }),
          ],
        },
      }),
      question('25', 5, 'A picture of your worst bearing', 'open_ended single', {
        display_options: { display_type: 'file_upload', custom_options: { option_set: ['.png', '.jpg'] } },
      }),
    ],
  },
];
