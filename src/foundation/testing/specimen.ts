import type { TemplateResult } from 'lit-html';
import { create, type Component, type Given, type Kind } from '../component';

export type State = 'rest' | 'pressed' | 'focused' | 'disabled' | 'wrong' | 'busy' | 'empty' | 'long';

/** What `npm run sheet` shows of one component. A `*.sheet.ts` beside it exports a list of these. */
export interface Specimen {
  readonly title: string;
  /** Pressed and focused come by themselves for whatever can be. */
  readonly states?: { readonly [S in State]?: () => Component | TemplateResult };
  /** Needs the room of a row, as a bar does. */
  readonly isWide?: boolean;
  /** Takes a whole screen: a message, a page. It puts itself there. */
  readonly screen?: () => unknown;
}

/** A component with its settings at rest; those of each other state are laid over them. */
export function specimen<T extends Component>(
  title: string,
  kind: Kind<T>,
  rest: Given<T['$settings']>,
  others: { [S in State]?: Given<T['$settings']> } = {},
  isWide = false,
): Specimen {
  const states: Record<string, () => Component> = {};
  for (const [state, settings] of Object.entries({ rest: {}, ...others }))
    states[state] = () => create(kind, { ...rest, ...settings });
  return { title, states, isWide };
}
