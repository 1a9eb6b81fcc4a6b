import { device } from '../../device/device';
import { record, text } from '../../data/record';
import { session, user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';
import { Reads } from '../../foundation/reactive';

/** What somebody thinks of the application. */
export class FeedbackMessage extends record('feedback', {
  name: text(),
  email: text(),
  comments: text(),
}) {}

function sender() {
  const { userData, contactInfo } = user;
  if (userData instanceof TqCom) return { name: userData.name, email: userData.email };
  return { name: contactInfo?.givenname, email: contactInfo?.email };
}

const reads = new Reads();
let draft: FeedbackMessage | null = null;

/** What the person has begun to write stays until it is sent; a page that is still there begins anew then. */
export function currentDraft() {
  reads.read('draft');
  return (draft ??= new FeedbackMessage(sender()));
}

export function dropDraft() {
  draft = null;
  reads.changed('draft');
}

user.on('user_changed', (_user, { idChanged }) => {
  if (idChanged) dropDraft();
});

/** The names under which browsers describe themselves, those that claim to be others too first. */
const browsers = [
  ['Edge', /Edg(?:e|A|iOS)?\/([\d.]+)/],
  ['Opera', /OPR\/([\d.]+)/],
  ['Firefox', /(?:Firefox|FxiOS)\/([\d.]+)/],
  ['Chrome', /(?:Chrome|CriOS)\/([\d.]+)/],
  ['Safari', /Version\/([\d.]+).*Safari/],
] as const;

export function browserOf(description: string) {
  for (const [browserType, pattern] of browsers) {
    const [, browserVersion] = pattern.exec(description) ?? [];
    if (browserVersion) return { browserType, browserVersion };
  }
  return { browserType: 'Other', browserVersion: '' };
}

/** On what the application runs, as whoever reads the message wants to know it. */
export function surroundings() {
  const { platform, version, model, manufacturer } = device.info;
  return {
    deviceType: device.isNative ? platform : 'Browser',
    deviceVersion: device.isNative ? version : '',
    deviceModel: device.isNative ? model : '',
    deviceManufacturer: device.isNative ? manufacturer : '',
    ...browserOf(navigator.userAgent),
    tqVersion: session.version ?? '',
  };
}
