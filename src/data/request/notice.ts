import { temporary } from '../../device/temporary';

/** Texts and links in a row. A text is shown as it stands, line breaks included, never read as markup. */
export type Words = string | readonly (string | { readonly text: string; readonly href: string })[];

export interface Message {
  readonly title: string;
  readonly message: Words;
  /** Closes the box without an answer. */
  readonly signal?: AbortSignal;
  /** Stays also when somebody signs out meanwhile. */
  readonly isForAnybody?: boolean;
}

export interface Question extends Message {
  readonly placeholder?: string;
  readonly isPassword?: boolean;
}

/** How the data layer speaks to the person. */
export interface Notice {
  /** Covers the whole view until `unmask`. */
  mask(text?: string): void;
  unmask(): void;
  /** Shows a message; ends when the person has closed it. */
  alert(message: Message): Promise<void>;
  /** Asks for yes or no; true only for yes. */
  confirm(message: Message): Promise<boolean>;
  /** Asks for a text; null when the person gave up. */
  prompt(question: Question): Promise<string | null>;
}

const silent: Notice = {
  mask() {},
  unmask() {},
  alert: async () => {},
  confirm: async () => false,
  prompt: async () => null,
};

let current = silent;

/** Who shows masks and messages from now on; answers how to go back to the one before. */
export function showNoticesWith(notice: Notice) {
  const before = current;
  current = notice;
  return temporary(() => {
    current = before;
  });
}

export const notice: Notice = {
  mask: (text = 'Loading...') => current.mask(text),
  unmask: () => current.unmask(),
  alert: (message) => current.alert(message),
  confirm: (message) => current.confirm(message),
  prompt: (question) => current.prompt(question),
};

export const plainText = (words: Words): string =>
  typeof words === 'string'
    ? words
    : words.map((each) => (typeof each === 'string' ? each : each.text)).join('');
