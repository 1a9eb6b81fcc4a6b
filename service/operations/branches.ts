/*
 * Lists branches for staff and finds them for customers, both from the organisation of the
 * company. The staff list turns each location that has a branch into a flat row. The search first
 * narrows to a country and then goes by distance from a postal code or by state, and located
 * shapes what it finds, opening hours included.
 */
import { type Branch, type Location, organisation, upTo } from '../company/organisation.ts';
import { cities } from '../company/places.ts';
import { type Operations, page } from '../operation.ts';

/** Branches, as staff pick them and as anybody finds them. */
export const branches: Operations = {
  'Lists.BranchList': {
    answer(call) {
      const { locations } = call.company.get(organisation);
      // Locations without a branch give an empty list, which flatMap makes vanish.
      return page(
        call,
        [...locations.values()].flatMap((location) =>
          location.branch ? branchRow(location, location.branch) : [],
        ),
      );
    },
  },
  'locations.search': {
    answer({ company, params }) {
      // Without a code the search is for the US. An unknown code gives no country, and so no
      // branch with a country matches.
      const country = COUNTRIES[params.corpCode ?? '1'];
      const all = company.get(organisation).branches.filter(({ address }) => address.country === country);
      // A postal code takes precedence, and the state in searchValue counts only without one.
      const found = params.postalCode
        ? near(all, params.postalCode, country)
        : all.filter(({ address }) => address.state === params.searchValue);
      return { success: true, locations: found.map(located) };
    },
  },
};

const COUNTRIES: Record<string, string> = { '1': 'US', '2': 'CA', '3': 'MX' };

/** What staff see of a branch. */
export function branchRow(location: Location, branch: Branch) {
  const { address } = branch;
  // A postal code goes into just one of two fields, SHIP_TO_ZIP or SHIP_TO_ZIP_NONUSA, and the
  // other stays empty.
  const isUs = address.country === 'US';
  const [division, group] = [upTo('DIV', location), upTo('GRP', location)];
  return {
    TQ_LOC: branch.id,
    SHORT_NAME: branch.name.toUpperCase(),
    DIVISION: division?.id ?? '',
    DIVISION_NAME: division?.name.toUpperCase() ?? '',
    GROUP: group?.id ?? '',
    GROUP_NAME: group?.name.toUpperCase() ?? '',
    SHIP_TO_NAME: `TORVEK ${branch.name.toUpperCase()}`,
    SHIP_TO_ADDR1: address.line1.toUpperCase(),
    SHIP_TO_ADDR2: address.line2.toUpperCase(),
    SHIP_TO_ADDR3: '',
    SHIP_TO_CITY: address.city.toUpperCase(),
    SHIP_TO_STATE: address.state,
    SHIP_TO_ZIP: isUs ? address.postal : '',
    SHIP_TO_ZIP4: address.plusFour,
    SHIP_TO_ZIP_NONUSA: isUs ? '' : address.postal,
    PHONE_NO: branch.phone,
    FAX_NO: branch.fax,
    EMAIL_ADDRESS: branch.email,
    GEN_MANAGER: branch.manager?.name.toUpperCase() ?? '',
    BRANCH_MANAGER: branch.manager?.name.toUpperCase() ?? '',
    OPERATIONS_MANAGER: '',
  };
}

const MOST_FOUND = 10;
/** In degrees: about 150 kilometres. */
const REACH = 1.5;

/** The branches around the city to which a postal code belongs. */
function near(all: Branch[], postalCode: string, country?: string): Branch[] {
  // Spaces and case are evened out because the code of a city is compared as a prefix: "k1a 0b6"
  // becomes "K1A0B6" and matches a city listed with "K1A".
  const wanted = postalCode.replace(/\s/g, '').toUpperCase();
  const city = cities.find((each) => each.country === country && wanted.startsWith(each.postal));
  if (!city) return [];
  // Degrees are treated as a flat grid. A branch 1 degree off both ways is at 1.41 and within
  // reach, while 1 and 1.2 give 1.56 and are too far.
  const distance = (branch: Branch) =>
    Math.hypot(branch.latitude - city.latitude, branch.longitude - city.longitude);
  // The filter makes a new array, so sorting in place doesn't disturb the list that was passed in.
  return all
    .filter((branch) => distance(branch) < REACH)
    .sort((a, b) => distance(a) - distance(b))
    .slice(0, MOST_FOUND);
}

function located(branch: Branch) {
  const { address, manager } = branch;
  return {
    branchID: branch.id,
    branchName: branch.name,
    shipToName: `TORVEK ${branch.name.toUpperCase()}`,
    address: address.line1,
    city: address.city,
    state: address.state,
    zip: address.country === 'US' ? address.postal : '',
    postalCode: address.postal,
    country: address.country,
    phone: branch.phone,
    fax: branch.fax,
    email: branch.email,
    latitude: String(branch.latitude),
    longitude: String(branch.longitude),
    branchManager: {
      branchManagerName: manager?.name ?? '',
      branchManagerPhoto: '',
      branchManagerEmail: manager?.email ?? branch.email,
    },
    hours: hours(branch.hours),
  };
}

const DAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

function hours(kind: Branch['hours']): Record<string, string> {
  // The kinds that hold for the whole week are settled first, so a branch that is always open is
  // open on Sunday too.
  const week = DAYS.map((day): [string, string] => {
    if (kind === 'unknown') return ['NOT AVAILABLE', 'NOT AVAILABLE'];
    if (kind === 'always') return ['12:00 AM', '11:59 PM'];
    if (day === 'sun') return ['CLOSED', 'CLOSED'];
    if (day === 'sat') return kind === 'saturdays' ? ['8:00 AM', '12:00 PM'] : ['CLOSED', ''];
    return ['7:30 AM', '5:00 PM'];
  });
  // Position in the week leads back to the name of the day, as in monOpen "7:30 AM" and monClose
  // "5:00 PM".
  return Object.fromEntries(
    week.flatMap(([open, close], day) => [
      [`${DAYS[day]}Open`, open],
      [`${DAYS[day]}Close`, close],
    ]),
  );
}
