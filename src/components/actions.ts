import type { TemplateResult } from 'lit-html';
import { html } from '../foundation/template';
import { icon, stayMarked, type ButtonKind, type IconName } from '../foundation/controls';

/** Something that a person can do with a subject, such as the record of a row; shown as a button. */
export interface Action<Subject = any> {
  readonly text: string;
  readonly icon?: IconName;
  readonly kind?: ButtonKind;
  /** It is offered only while this holds. */
  readonly when?: (subject: Subject) => boolean;
  readonly handler: (subject: Subject) => unknown;
}

export const offered = <S>(actions: readonly Action<S>[], subject: S) =>
  actions.filter(({ when }) => !when || when(subject));

/** A button for each action that is offered; `tapped` comes before what the action does. */
export const actionButtons = <S>(
  actions: readonly Action<S>[],
  subject: S,
  look: (action: Action<S>) => string,
  tapped?: (action: Action<S>) => void,
): TemplateResult[] =>
  offered(actions, subject).map((action) => {
    const tap = () => {
      tapped?.(action);
      const started = action.handler(subject);
      if (started instanceof Promise) void stayMarked(started);
    };
    return html`<button type="button" class="button ${look(action)}" @click=${tap}>
      ${action.icon && icon(action.icon)}${action.text}
    </button>`;
  });
