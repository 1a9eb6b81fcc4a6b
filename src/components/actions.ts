import type { TemplateResult } from 'lit-html';
import { html } from '../foundation/template';
import { icon, stayMarked, whenMeant, type ButtonKind, type IconName } from '../foundation/controls';

/** Something that a person can do with a subject, such as the record of a row; shown as a button. */
export interface Action<Subject = any> {
  readonly text: string;
  readonly icon?: IconName;
  readonly kind?: ButtonKind;
  /** The action is offered only while this answers true. */
  readonly when?: (subject: Subject) => boolean;
  /** It is offered, but can't be tapped while this holds. */
  readonly disabled?: (subject: Subject) => boolean;
  readonly handler: (subject: Subject) => unknown;
}

/** Stands above the actions that follow it. */
export interface Heading {
  readonly heading: string;
}

export const isAction = <S>(each: Action<S> | Heading): each is Action<S> => 'handler' in each;

export const offered = <S, Each extends Action<S> | Heading>(actions: readonly Each[], subject: S): Each[] =>
  actions.filter((each) => !isAction(each) || !each.when || each.when(subject));

/** A button for each action that is offered; `tapped` comes before what the action does. */
export const actionButtons = <S>(
  actions: readonly (Action<S> | Heading)[],
  subject: S,
  look: (action: Action<S>) => string,
  tapped?: (action: Action<S>) => void,
): TemplateResult[] =>
  offered(actions, subject).map((action) => {
    if (!isAction(action)) return html`<h3 class="heading">${action.heading}</h3>`;
    const tap = whenMeant(() => {
      tapped?.(action);
      const started = action.handler(subject);
      if (started instanceof Promise) void stayMarked(started);
    });
    return html`<button
      type="button"
      class="button ${look(action)}"
      ?disabled=${action.disabled?.(subject)}
      @click=${tap}
    >
      ${action.icon && icon(action.icon)}${action.text}
    </button>`;
  });
