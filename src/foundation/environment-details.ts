/*
 * Describes for the server where the application runs: natively from what the device tells, in a
 * browser from words in its user agent, and in both cases with the inner size of the window at the
 * time of the call.
 */
import { device } from '../device/device';

export interface EnvironmentDetails {
  readonly environment: 'Native' | 'Browser';
  readonly platform: string;
  readonly make: string;
  readonly model: string;
  readonly resolution: string;
}

const capitalized = (text: string) => text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();

const desktop = { platform: 'Desktop', make: '', model: '' };

/** By a word of the browser's description; later ones count more. */
const browsers = [
  [/iPad/i, { platform: 'iOS', make: 'Apple', model: 'iPad' }],
  [/iPhone/i, { platform: 'iOS', make: 'Apple', model: 'iPhone' }],
  [/Android/i, { platform: 'Android' }],
  [/BlackBerry/i, { platform: 'Blackberry' }],
  [/webOS/i, { platform: 'webOS' }],
] as const;

/**
 * Each entry that fits overwrites only the fields it names, so Android alone changes the platform
 * and leaves make and model empty. Without a fit, the desktop's values remain.
 */
const browserDetails = (description: string) => {
  const fitting = browsers.filter(([word]) => word.test(description)).map(([, details]) => details);
  // The entries are merged into a copy, since the desktop's object is shared by all calls.
  return Object.assign({ ...desktop }, ...fitting) as typeof desktop;
};

/** On what the application runs, as the server wants to hear it. */
export function getEnvironmentDetails(description = navigator.userAgent): EnvironmentDetails {
  const resolution = `${innerWidth}x${innerHeight}`;
  if (!device.isNative) return { environment: 'Browser', ...browserDetails(description), resolution };
  const { platform, manufacturer, model } = device.info;
  return {
    environment: 'Native',
    platform: capitalized(platform),
    make: capitalized(manufacturer),
    model,
    resolution,
  };
}
