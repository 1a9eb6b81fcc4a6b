/*
 * Shows the questions of a survey on one page and submits the answers. The surveyResponse setting
 * holds them all: it is filled with empty entries when the page gets ready, read by the questions
 * through a binding, and replaced each time one of them reports a change. Submitting turns it into
 * JSON for the meeting service.
 */
import { FormFooter } from '../../components/fields';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { bindings, bound, Container, define, element } from '../../foundation/component';
import { goToSurvey } from '../links';
import { meetingKeys } from '../keys';
import { meetingService } from '../operations';
import { FilledInPage } from '../page/page-of-meeting';
import { inputsOf } from './inputs';
import { buildResponseObject, parseResponseObject, type SurveyResponse } from './response';
import type { Survey } from './survey';
import { SurveyQuestion } from './survey-question';

/** All questions of a survey, one below the other. */
export class SurveyPage extends define(FilledInPage, {
  type: 'meetings_page_survey',
  settings: {
    survey: null as Survey | null,
    surveyResponse: new Map() as SurveyResponse,
  },
  eConfig: {
    questions: element(Container, { cls: 'form survey' }),
    footer: element(FormFooter),
  },
}) {
  static bindings = bindings<SurveyPage>({
    title: (me) => me.getSurvey()?.title || 'Survey',
    subTitle: (me) => me.getMeeting()!.title,
    route: (me) =>
      goToSurvey.hash({ meetingId: me.getMeeting()!.id, contentId: me.getSurvey()!.dynamic_page_id }),
    footer: { btnSave: (me) => ({ text: 'Submit', handler: () => me.#submit() }) },
  });

  protected get entries() {
    return [...this.getSurveyResponse().values()];
  }

  protected override ready() {
    super.ready();
    // This has to come before the loop, which takes its questions from the new map. A question may
    // also write an initial value as it gets ready, and needs its entries by then.
    this.setSurveyResponse(buildResponseObject(this.getSurvey()!));
    for (const question of this.getSurveyResponse().keys()) {
      const asked = inputsOf(question);
      // A question without inputs isn't shown, but its empty entries stay in the response.
      if (!asked) continue;
      this.getQuestions()!.add(SurveyQuestion, {
        asked,
        answers: bound(() => this.getSurveyResponse().get(question)!),
        answer: (entry: string, member: string, value: unknown) => {
          // Read again for each change, since the one before has put a new map in place. A map
          // remembered from outside would undo that change.
          const response = this.getSurveyResponse();
          const answers = response.get(question)!;
          // Only the one member changes; the other members and entries are copied. The question is
          // already a key of the map, so it also keeps its place in the order.
          const changed = { ...answers, [entry]: { ...answers[entry], [member]: value } };
          this.setSurveyResponse(new Map(response).set(question, changed));
        },
      });
    }
  }

  #submit() {
    // A function, so that the answers are gathered when the request is made and not when the
    // button is pressed.
    const answers = () => ({
      contentPageId: this.getSurvey()!.dynamic_page_id,
      surveyResponse: JSON.stringify(parseResponseObject(this.getSurvey()!, this.getSurveyResponse())),
      ...meetingKeys.paramsFor(this.getMeeting()!.id),
    });
    return submit({
      check: this.getQuestions()!,
      send: () => sendNew('survey', this, (options) => meetingService.submitSurvey(answers(), options)),
      done: { title: 'Survey Submitted', message: 'Thank you for filling out the survey' },
      leave: this,
    });
  }
}
