/*
 * Turns what the environment and .env files say into one checked text per setting, and writes
 * these texts into the code as literals. A row of the table pairs a kind with the value that holds
 * when nothing is given; the kind's function tidies a given text or answers null, which ends the
 * build. The plugin fills its values once Vite has resolved its configuration, and the transform
 * of modules reads them from there, so nothing may use them earlier.
 */
import { loadEnv, type Plugin } from 'vite';

/** What a kind of setting makes of a text, and what it says of one that it can't use. */
type Kind = readonly [tidy: (text: string) => string | null, isWanted: string];

/**
 * Without a scheme in front, "localhost:5180" would be read as an address of the scheme
 * "localhost:", and "mobile.example" as none at all.
 */
const addressOf = (text: string) => (/^https?:\/\//.test(text) ? text : `https://${text}`);

/** Null unless it is an address; one with places such as {z} counts, too. */
const urlOf = (text: string) => (URL.canParse(text.replace(/\{\w+\}/g, '1')) ? new URL(text) : null);

const text: Kind = [(given) => given, 'a text'];
/**
 * Spaces, brackets, dots, plus signs and hyphens go first, then a leading 1: "+1 (800) 555-0177"
 * becomes 18005550177 and then 8005550177. Letters or another count of digits give null.
 */
const phone: Kind = [
  (given) => /^1?(\d{10})$/.exec(given.replace(/[\s().+-]/g, ''))?.[1] ?? null,
  'a telephone number with ten digits',
];
const phoneFormat: Kind = [
  (given) => (given.split('#').length === 11 ? given : null),
  'a text with ten #, in quotes where it stands in a file',
];
/**
 * Gives back the text and not the parsed URL, which would write the places {z} in a path as
 * %7Bz%7D.
 */
const address: Kind = [(given) => urlOf(addressOf(given)) && addressOf(given), 'an address'];
/** One to which the application adds its question. */
const asked: Kind = [
  (given) => (/[?#]/.test(given) ? null : address[0](given)),
  'an address without "?" and what follows it',
];
const server: Kind = [
  (given) => {
    const url = urlOf(addressOf(given));
    return url?.pathname === '/' ? url.origin : null;
  },
  'the address of a server, as in https://mobile.example',
];
const host: Kind = [(given) => urlOf(addressOf(given))?.host ?? null, 'a host, as in mobile.example'];
/**
 * Spaces and commas part the hosts alike, and empty pieces fall away, so "A.example, b.example,"
 * gives two.
 */
const listed = (text: string) =>
  text
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean);
const hosts: Kind = [(given) => listed(given).join(), 'hosts'];
/**
 * The scheme matters to contentPolicy, which passes over pieces of a value that don't begin with
 * http: or https:.
 */
const servers: Kind = [(given) => listed(given).map(addressOf).join(), 'hosts'];
const edition: Kind = [(given) => /^brelda$/i.exec(given)?.[0].toUpperCase() ?? null, '"BRELDA"'];

/**
 * The own value is used as it stands, without the kind's function, so a row must hold it in tidied
 * form: ten bare digits for a telephone number.
 */
type Row = readonly [kind: Kind, ownValue: string, purpose: string];

/**
 * What a build may set for itself, in the environment or in a file `.env`; without it, it has the distributor's own
 * value. The page may reach the hosts of all addresses, and run scripts from those of the tag manager.
 */
export const table = {
  VITE_MOBILE_HOST: [server, '', "the servers that the device's application asks; a browser asks its page's"],
  VITE_EDITION: [edition, '', '"BRELDA" for the sister company'],

  VITE_HELP_DESK_PHONE: [phone, '8005550177', 'whom people ask for help'],
  VITE_HELP_DESK_ACCOUNTS: [phone, '8005550142', 'the same for suspended accounts'],
  VITE_HELP_DESK_EMAIL: [text, 'helpdesk@torvek.example', 'the same by mail'],
  VITE_CUSTOMER_SERVICE_PHONE: [phone, '8005550123', 'the number behind the link "call"'],
  VITE_PHONE_FORMAT: [phoneFormat, '(###) ###-####', 'how telephone numbers are shown, each # one digit'],

  VITE_MAIL_DOMAINS: [
    hosts,
    'torvek.example,torvek-industries.example',
    "the company's mail domains, separated by commas; meetings go to calendars of these accounts",
  ],
  VITE_WEB_STORE_DOMAIN: [host, 'torvek.example', 'where the web store stands, which codes on goods name'],
  VITE_WEB_CATALOGUE: [address, '', "the web store's products; without it, a page of VITE_WEB_STORE_DOMAIN"],
  VITE_MOBILE_SITE: [host, 'mobile.torvek.example', 'what people without a connection should try to reach'],
  VITE_PARCEL_TRACKING: [
    asked,
    'https://ups.example/WebTracking',
    'where a carrier shows the way of a parcel',
  ],

  VITE_COMPANY_NOTICE: [text, '© {year} Torvek Industries', "the line below the company's information"],
  VITE_OFFICE_MAILING: [
    text,
    'P.O. Box 1477|Birmingham, AL 35201',
    'where letters reach the head office, its lines separated by |',
  ],
  VITE_OFFICE_STREET: [
    text,
    '2999 Foundry Parkway|Birmingham, AL 35210',
    'where it stands, written likewise',
  ],
  VITE_OFFICE_PHONE: [phone, '2055550100', 'its number'],
  VITE_MARKETING_PHONE: [phone, '2055550118', 'the number of its marketing'],
  VITE_HUMAN_RESOURCES_FAX: [phone, '2055550139', 'the fax of its human resources'],
  VITE_HEADQUARTERS: [text, 'AL01', 'the branch that tablets show until another one is chosen'],
  VITE_HEADQUARTERS_STATE: [text, 'AL', 'the state of that branch'],

  VITE_WEB_MAP: [
    asked,
    'https://maps.example/maps',
    "the map service's web site, which is asked for places (?q=) and ways (?daddr=)",
  ],
  VITE_MAP_TILES: [
    address,
    '',
    'the pictures of maps (https://…/{z}/{x}/{y}.png); without them, only markers',
  ],
  VITE_MAP_CREDITS: [text, '', 'whom maps name for their pictures'],
  VITE_GEOCODER: [
    address,
    '',
    'answers where the place written behind it lies, as [{ "lat": …, "lon": … }]; without it, only known places',
  ],
  VITE_TIME_ZONES: [
    asked,
    '',
    "tells a position's time zone (?location=); without it, the company's servers do",
  ],
  VITE_POSTAL_CODES: [asked, '', 'tells its postal code and country (?latlng=), likewise'],
  VITE_MAP_KEY: [text, '', 'the key for both'],

  VITE_TAG_MANAGER_SCRIPT: [address, '', "the tag manager's script up to the container's id"],
  VITE_TAG_MANAGER_HOSTS: [
    servers,
    '',
    'the hosts, separated by commas, from which its tags load scripts and to which they report visits',
  ],
  VITE_TAG_MANAGER_DEV: [text, '', 'the id for hosts with "dev" in their name and on this machine'],
  VITE_TAG_MANAGER_QAT: [text, '', 'the id for hosts with "qat"'],
  VITE_TAG_MANAGER_PROD: [text, '', 'the id for all others'],
  VITE_TRACKER_DEV: [text, '', "the device's own tracker, by the same hosts"],
  VITE_TRACKER_QAT: [text, '', ''],
  VITE_TRACKER_PROD: [text, '', ''],
} satisfies Record<string, Row>;

type Name = keyof typeof table;

declare global {
  interface ViteTypeOptions {
    /**
     * With this key, Vite's types refuse names that ImportMetaEnv doesn't declare, so a misspelt
     * one fails the type check.
     */
    strictImportMetaEnv: unknown;
  }
  interface ImportMetaEnv extends Record<Name, string> {
    /** For tests: the application comes with its simulated device. */
    readonly VITE_SIMULATED_DEVICE?: string;
  }
}

export type Settings = Record<Name, string>;

/** The values for a build; throws where one can't be used, and names what no setting is called. */
export function settingsFrom(
  env: Record<string, string | undefined>,
  warn: (text: string) => void,
): Settings {
  // VITE_SIMULATED_DEVICE has no row, as contentPolicy reads it from Vite's own env; it is let
  // through without a warning.
  for (const name of Object.keys(env))
    if (name.startsWith('VITE_') && !(name in table) && name !== 'VITE_SIMULATED_DEVICE')
      warn(`No setting is called ${name}: scripts/settings.ts has them all.`);
  const rows = Object.entries(table).map(([name, [[tidy, isWanted], ownValue]]) => {
    const given = env[name]?.trim();
    const value = given ? tidy(given) : ownValue;
    // Compared with null, because an empty text is a value that a setting may have.
    if (value === null) throw new Error(`${name} is "${given}", but must be ${isWanted}.`);
    return [name, value];
  });
  return Object.fromEntries(rows);
}

/** Writes the settings into the code, in place of `import.meta.env.VITE_…`. */
export function settings(): Plugin & { readonly api: { values: Settings; readonly isChanged: boolean } } {
  // configResolved replaces the values as a whole, so whoever shares them must keep this object
  // and read them late; a copy taken early stays empty.
  const api = {
    values: {} as Settings,
    /** Whether any of them differs from the distributor's own. */
    get isChanged() {
      // Compares tidied values: VITE_OFFICE_PHONE given as "(205) 555-0100" becomes 2055550100 and
      // counts as unchanged.
      return Object.entries(table).some(([name, [, ownValue]]) => api.values[name as Name] !== ownValue);
    },
  };
  return {
    name: 'settings',
    enforce: 'pre',
    api,
    configResolved({ envDir, mode, command, logger }) {
      // loadEnv joins the .env files of this mode with the process's environment, which wins where
      // both have a name.
      api.values = settingsFrom(loadEnv(mode, envDir, 'VITE_'), (text) => logger.warn(text));
      if (command === 'build' && mode === 'device' && !api.values.VITE_MOBILE_HOST)
        throw new Error('VITE_MOBILE_HOST must name the servers that the device asks.');
    },
    transform: {
      filter: { code: 'import.meta.env.VITE_' },
      // JSON.stringify makes a quoted literal, with quotes and line breaks escaped. A name without
      // a row, such as VITE_SIMULATED_DEVICE, stays as written.
      handler: (code) => ({
        code: code.replace(/import\.meta\.env\.(VITE_\w+)/g, (written, name: string) =>
          name in table ? JSON.stringify(api.values[name as Name]) : written,
        ),
        map: null,
      }),
    },
  };
}
