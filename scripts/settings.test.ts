/*
 * Checks how given texts become settings and how these reach the application's code. The first
 * tests call settingsFrom directly with a small environment and catch its warnings in a list. The
 * last one goes the whole way: it sets an environment variable, starts a Vite server with the
 * plugin and loads modules through it, so that the values are those written into the code.
 */
import { createServer } from 'vite';
import { expect, test, vi } from 'vitest';
import { settings, settingsFrom } from './settings.ts';

const read = (env: Record<string, string>) => {
  const warned: string[] = [];
  return { values: settingsFrom(env, (text) => warned.push(text)), warned };
};

// Telephone numbers lose their signs and the leading 1. A blank text counts as not given, so the
// office's own number comes back.
test.each([
  ['VITE_MOBILE_HOST', 'mobile.torvek.example/', 'https://mobile.torvek.example'],
  ['VITE_MOBILE_HOST', 'http://127.0.0.1:5180', 'http://127.0.0.1:5180'],
  ['VITE_EDITION', 'brelda', 'BRELDA'],
  ['VITE_MAIL_DOMAINS', 'Torvek.example, brelda.example', 'torvek.example,brelda.example'],
  ['VITE_WEB_STORE_DOMAIN', 'https://www.torvek.example/', 'www.torvek.example'],
  ['VITE_HELP_DESK_PHONE', '+1 (800) 555-0177', '8005550177'],
  [
    'VITE_MAP_TILES',
    'https://{s}.tiles.example/{z}/{x}/{y}.png',
    'https://{s}.tiles.example/{z}/{x}/{y}.png',
  ],
  ['VITE_TAG_MANAGER_HOSTS', 'Stats.example, *.ads.example', 'https://stats.example,https://*.ads.example'],
  ['VITE_OFFICE_PHONE', ' ', '2055550100'],
])('%s takes "%s"', (name, given, expected) => {
  expect(read({ [name]: given })).toEqual({
    values: expect.objectContaining({ [name]: expected }),
    warned: [],
  });
});

test('what can not be used ends the build, and a name that no setting has is told', () => {
  expect(() => read({ VITE_EDITION: 'BREDLA' })).toThrow('VITE_EDITION is "BREDLA"');
  // The path "/app" is refused, as a server is kept as its origin alone.
  expect(() => read({ VITE_MOBILE_HOST: 'https://torvek.example/app' })).toThrow('VITE_MOBILE_HOST');
  expect(() => read({ VITE_HELP_DESK_PHONE: '555-0177' })).toThrow('ten digits');
  // The number of the parcel would be lost behind it.
  expect(() => read({ VITE_PARCEL_TRACKING: 'https://ups.example/track?loc=en_US' })).toThrow('without "?"');
  // What a file's "(###) ###-####" without quotes comes to.
  expect(() => read({ VITE_PHONE_FORMAT: '(' })).toThrow('ten #');
  // An unknown name throws nothing: a single warning tells of it.
  expect(read({ VITE_HELPDESK_PHONE: '8005550177' }).warned).toEqual([
    expect.stringContaining('VITE_HELPDESK_PHONE'),
  ]);
});

test.each([
  ['', ['04/01/2027', '4/1/27', 'April 1, 2027', 'Thursday, April 1, 2027', '4/1', 'April 1']],
  ['BRELDA', ['01/04/2027', '1/4/27', '1 April 2027', 'Thursday, 1 April 2027', '1/4', '1 April']],
])('the edition "%s" writes days as its people read them', async (edition, days) => {
  // The plugin reads the environment while the server is created, so this must come first.
  vi.stubEnv('VITE_EDITION', edition);
  const server = await createServer({
    configFile: false,
    envDir: false,
    logLevel: 'error',
    plugins: [settings()],
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, ws: false },
  });
  const { dateFormats } = await server.ssrLoadModule('/src/foundation/settings.ts');
  const { writeDate } = await server.ssrLoadModule('/src/foundation/date-pattern.ts');
  await server.close();
  vi.unstubAllEnvs();
  const { date, dateShort, dateLong, dateLongWithDay, monthDayShort, monthDayLong } = dateFormats;
  const patterns = [date, dateShort, dateLong, dateLongWithDay, monthDayShort, monthDayLong];
  // Months count from 0, so 3 is April.
  expect(patterns.map((pattern) => writeDate(new Date(2027, 3, 1), pattern))).toEqual(days);
});
