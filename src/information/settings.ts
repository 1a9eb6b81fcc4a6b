import { customerServicePhone, webStoreDomain } from '../foundation/settings';
import { serverRoots } from '../data/request/server-roots';

// What a build may set for itself. It stands here since the first screen does without it.

const linesOf = (text: string): readonly string[] => text.split('|');

/** The products of the web store, for whoever wants more than the application shows. */
export const webCatalogue: string =
  import.meta.env.VITE_WEB_CATALOGUE || `https://${webStoreDomain}/catalog/search?FromMobile=Yes`;

/** Below the information, with the current year in place of "{year}". */
export const companyNotice: string = import.meta.env.VITE_COMPANY_NOTICE;

/** Where letters and goods reach the company's head office, each line before the country. */
export const offices = {
  mailing: linesOf(import.meta.env.VITE_OFFICE_MAILING),
  street: linesOf(import.meta.env.VITE_OFFICE_STREET),
};

export const officePhones = {
  help: customerServicePhone,
  office: import.meta.env.VITE_OFFICE_PHONE,
  marketing: import.meta.env.VITE_MARKETING_PHONE,
  peopleFax: import.meta.env.VITE_HUMAN_RESOURCES_FAX,
};

/** The branch that tablets show until another one is chosen. */
export const headquarters = {
  state: import.meta.env.VITE_HEADQUARTERS_STATE,
  branch: import.meta.env.VITE_HEADQUARTERS,
};

/** What the map service knows of a position; the company's servers pass it on unless a build asks elsewhere. */
export const mapService = {
  timeZones: import.meta.env.VITE_TIME_ZONES || `${serverRoots.appRoot}torvek3/maps/timezone`,
  postalCodes: import.meta.env.VITE_POSTAL_CODES || `${serverRoots.appRoot}torvek3/maps/geocode`,
  key: import.meta.env.VITE_MAP_KEY,
};
