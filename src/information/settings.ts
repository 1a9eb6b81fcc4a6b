import { customerServicePhone, webStoreDomain } from '../foundation/settings';
import { serverRoots } from '../data/request/server-roots';

// What a build may set for itself. It stands here since the first screen does without it.
const env = import.meta.env ?? {};

const linesOf = (text: string): readonly string[] => text.split('|');

/** The products of the web store, for whoever wants more than the application shows. */
export const webCatalogue: string =
  env.VITE_WEB_CATALOGUE ?? `https://${webStoreDomain}/catalog/search?FromMobile=Yes`;

/** Below the information, with the current year in place of "{year}". */
export const companyNotice: string = env.VITE_COMPANY_NOTICE ?? '© {year} Torvek Industries';

/** Where letters and goods reach the company's head office, each line before the country. */
export const offices = {
  mailing: linesOf(env.VITE_OFFICE_MAILING ?? 'P.O. Box 1477|Birmingham, AL 35201'),
  street: linesOf(env.VITE_OFFICE_STREET ?? '2999 Foundry Parkway|Birmingham, AL 35210'),
};

export const officePhones = {
  help: customerServicePhone,
  office: (env.VITE_OFFICE_PHONE ?? '2055550100') as string,
  marketing: (env.VITE_MARKETING_PHONE ?? '2055550118') as string,
  peopleFax: (env.VITE_HUMAN_RESOURCES_FAX ?? '2055550139') as string,
};

/** The branch that tablets show until another one is chosen. */
export const headquarters = {
  state: (env.VITE_HEADQUARTERS_STATE ?? 'AL') as string,
  branch: (env.VITE_HEADQUARTERS ?? 'AL01') as string,
};

/** What the map service knows of a position; the company's servers pass it on unless a build asks elsewhere. */
export const mapService = {
  timeZones: (env.VITE_TIME_ZONES ?? `${serverRoots.appRoot}torvek3/maps/timezone`) as string,
  postalCodes: (env.VITE_POSTAL_CODES ?? `${serverRoots.appRoot}torvek3/maps/geocode`) as string,
  key: (env.VITE_MAP_KEY ?? '') as string,
};
