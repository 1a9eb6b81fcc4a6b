/*
 * Shows the form of a scanner option and sends its answers. The values from the badge and the
 * application first fill the answers; then an input is added for each field that still has to be
 * asked, bound to its own answer. Answers are kept in one setting by field id, which the inputs,
 * the check for changes and the submission share.
 */
import { FormFooter } from '../../components/fields';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import {
  bindings,
  bound,
  Container,
  define,
  Display,
  element,
  html,
  nothing,
} from '../../foundation/component';
import { meetingService } from '../operations';
import { FilledInPage } from '../page/page-of-meeting';
import type { ScannerOption } from '../records/meeting';
import { answerOf, formatForSubmit, isAsked, type Values, welcomeOf } from './badge';
import { inputFor } from './fields';
import './scanner-page.css';

class Welcome extends define(Display, { type: 'scanner_option_header' }) {
  static css = 'section';
  override template(welcome: string) {
    return html`${welcome ? html`<p class="welcome balanced">${welcome}</p>` : nothing}
      <p class="soft">Please let us know if you would like to:</p>`;
  }
}

/** What the owner of a badge wants. */
export class ScannerPage extends define(FilledInPage, {
  type: 'meetings_page_scanner_option',
  settings: {
    option: null as ScannerOption | null,
    /** What the badge and the application say, by the names of the fields. */
    values: {} as Values,
    /** By the ids of the fields. */
    answers: {} as Values,
  },
  eConfig: {
    header: element(Welcome),
    form: element(Container, { cls: 'form' }),
    footer: element(FormFooter),
  },
}) {
  /**
   * Title, header and answers rely on a meeting and an option being set; scanBadge hands over both
   * when it creates the page.
   */
  static bindings = bindings<ScannerPage>({
    title: (me) => me.getMeeting()!.title,
    subTitle: (me) => me.getOption()!.name,
    header: { data: (me) => welcomeOf(me.getOption()!.message, me.getValues()) },
    footer: { btnSave: (me) => ({ text: 'Submit', handler: () => me.#submit() }) },
  });

  protected get entries() {
    return this.getAnswers();
  }

  /** What was scanned would have to be scanned again. */
  override get isChanged() {
    return !!this.getOption()!.mask || super.isChanged;
  }

  protected override ready() {
    super.ready();
    const [{ mask, sortedFields }, values] = [this.getOption()!, this.getValues()];
    // Fields that are not asked are filled as well. employeeId, for one, gets no input, yet its
    // known value is sent with the rest.
    const filled = sortedFields.filter(({ name }) => Object.hasOwn(values, name));
    this.setAnswers(
      Object.fromEntries(filled.map((field) => [field.id, answerOf(field, values[field.name])])),
    );
    // The inputs come after setAnswers, so each finds its prefilled answer, and they follow the
    // order of sortedFields.
    for (const field of sortedFields) {
      if (!isAsked(field, mask, values)) continue;
      const { id } = field;
      const [component, settings] = inputFor(field);
      // The setter puts a new object in place of the old one and copies the other answers, so that
      // a change to one field keeps the rest.
      const value = bound(
        () => this.getAnswers()[id] ?? null,
        (answer: unknown) => this.setAnswers({ ...this.getAnswers(), [id]: answer }),
      );
      this.getForm()!.add(component, { ...settings, value });
    }
  }

  #submit() {
    // A function, so the answers are read when the request is made and not when the submission is
    // set up.
    const response = () =>
      formatForSubmit(this.getMeeting()!.id, this.getOption()!.sortedFields, this.getAnswers());
    return submit({
      check: null,
      send: () => sendNew('request', this, (options) => meetingService.submitResponse(response(), options)),
      done: 'Your request has been successfully submitted',
      leave: this,
    });
  }
}
