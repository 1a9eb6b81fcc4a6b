/*
 * Asks for the email address and key that open a private meeting, in a dialog built around a form.
 * Typing and scanning both end in the form's `entered` callback, which notes the key and aborts
 * the signal that the dialog was given. `askForKey` waits for the dialog and then returns what was
 * noted, or null when nothing was entered.
 */
import { barcode } from '../components/barcode';
import { Email, PlainText } from '../components/fields';
import { device } from '../device/device';
import { Container, create, define, Display, element, html } from '../foundation/component';
import { ask, Button } from '../foundation/controls';
import { isPlainObject } from '../foundation/values';
import './key-entry.css';
import type { MeetingKey } from './keys';
import { textOf } from './outside-text';

class Or extends define(Display, { type: 'key_entry_or' }) {
  static css = 'soft';
  override template() {
    return html`or`;
  }
}

/** Who the person is for a private meeting. */
class KeyEntry extends define(Container, {
  type: 'meetings_key_entry',
  settings: { entered: null as ((key: MeetingKey) => void) | null },
  eConfig: {
    txtEmail: element(Email, { placeholder: 'Email Address', errorName: 'Email Address', required: true }),
    txtKey: element(PlainText, { placeholder: 'Meeting Key', errorName: 'Meeting Key', required: true }),
    or: element(Or),
    btnScan: element(Button, { text: 'Scan QR Code', icon: 'barcode' }),
  },
}) {
  static css = 'form';
  static bindings = {
    // The word between the fields and the scan button depends on the same condition as the button,
    // so neither stands there without the other.
    or: () => device.isNative,
    btnScan: { when: () => device.isNative, handler: (me: KeyEntry) => () => me.#scan() },
  };

  protected override ready() {
    super.ready();
    // An action in either field takes the same path as the dialog's 'Sign In' answer.
    for (const each of [this.getTxtEmail()!, this.getTxtKey()!]) each.on('action', () => this.signIn());
  }

  /** Does nothing while a field is empty or wrong, which says so itself. */
  signIn() {
    if (!this.validate().valid) return;
    // Spaces around a pasted value don't count: ' K1 ' goes on as 'K1'.
    const [email, meetingKey] = [this.getTxtEmail()!.getValue().trim(), this.getTxtKey()!.getValue().trim()];
    this.getEntered()?.({ email, meetingKey });
  }

  async #scan() {
    const text = await barcode.read();
    // Null means that no code was read, so there is nobody to welcome and the form stays as it is.
    if (text === null) return;
    const { name, email, meetingKey } = codeOf(text);
    const isRight = await ask({
      title: 'Welcome!',
      message: name,
      answers: [
        { text: 'Cancel', value: false },
        { text: 'OK', value: true, kind: 'steel' },
      ],
    });
    // The form can end while the question is open; a late 'OK' must then not enter a key any more.
    if (isRight && !this.isEnded) this.getEntered()?.({ email, meetingKey });
  }
}

/** What a meeting's code holds; nothing where it is another one. */
function codeOf(text: string) {
  let read: unknown;
  try {
    read = JSON.parse(text);
  } catch {
    read = {};
  }
  const { name, email, meetingKey } = (isPlainObject(read) ? read : {}) as Record<string, unknown>;
  return { name: textOf(name), email: textOf(email), meetingKey: textOf(meetingKey) };
}

/** Null when the person leaves without an answer; `refused` is what the server didn't take. */
export async function askForKey(refused: MeetingKey | null): Promise<MeetingKey | null> {
  // Set from the callback while `ask` is awaited, so its value counts only after that.
  let key: MeetingKey | null = null;
  const closing = new AbortController();
  const form = create(KeyEntry, {
    txtEmail: { value: refused?.email ?? '' },
    entered(entered) {
      key = entered;
      closing.abort();
    },
  });
  await ask({
    title: 'Enter Meeting Key',
    message: refused ? 'This email address and meeting key were not accepted.' : '',
    body: () => form,
    answers: [
      { text: 'Sign In', value: 'sign in', kind: 'go' },
      { text: 'Close', value: 'close' },
    ],
    accepts(answer) {
      // Refusing 'sign in' as an answer keeps the dialog open while a field is still wrong. A
      // valid form closes it through `closing` instead; 'close' is accepted at once and leaves
      // `key` null.
      if (answer === 'sign in') form.signIn();
      return answer !== 'sign in';
    },
    signal: closing.signal,
  });
  return key;
}
