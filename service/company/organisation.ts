/*
 * Builds the tree of places from the head office down to the branches and answers which place lies
 * above which. The nested names are walked from the outside in, so a parent exists before its
 * children and both ends are linked as each place is added. The same pass enters every place in a
 * map by id and every branch in a flat list. The functions at the end only follow the links to the
 * parents, so they work from any place in the tree.
 */
import type { Company } from './company.ts';
import { email, personName, phone, place, type Place } from './names.ts';
import { cities, type City } from './places.ts';
import { type Random, random } from './random.ts';

/**
 * A TEAM hangs under a division or under a region and has no children, so it is not a step on the
 * way down to a branch.
 */
export type Role = 'EXEC' | 'CORP' | 'GRP' | 'DIV' | 'REG' | 'TEAM' | 'BRCH';

/** A place in the organisation tree. */
export interface Location {
  id: string;
  name: string;
  role: Role;
  /**
   * Missing only at the top. Parent and children point at each other, so `JSON.stringify` would
   * fail on a linked location.
   */
  parent?: Location;
  children: Location[];
  /** 1 outside sales, 2 supervisor, 4 corporate accounts. */
  teamType?: 1 | 2 | 4;
  /**
   * Set for the role BRCH only, and the same object as the one in the list of branches.
   */
  branch?: Branch;
}

export interface Branch {
  id: string;
  name: string;
  address: Place;
  latitude: number;
  longitude: number;
  phone: string;
  fax: string;
  email: string;
  manager?: { name: string; email: string };
  hours: 'weekdays' | 'saturdays' | 'always' | 'unknown';
}

export interface Organisation {
  top: Location;
  locations: Map<string, Location>;
  branches: Branch[];
}

/** Countries, groups, divisions and their regions. */
const STRUCTURE: Record<string, Record<string, Record<string, string[]>>> = {
  'US00 United States': {
    Eastern: {
      Northeast: ['New England', 'Empire State', 'Mid-Atlantic', 'Allegheny'],
      South: ['Carolinas', 'Southeast', 'Florida'],
      Central: ['Ohio Valley', 'Great Lakes'],
    },
    Western: {
      Plains: ['Northern Plains', 'Heartland'],
      Southwest: ['Gulf Coast', 'Lone Star', 'Desert'],
      Pacific: ['Mountain', 'California', 'Pacific Northwest'],
    },
  },
  'CN00 Canada': { Canada: { Canada: ['Western Canada', 'Eastern Canada'] } },
  'MX00 México': { México: { México: ['México'] } },
};

/**
 * The twenty regions in the structure make 400 branches with this.
 */
const BRANCHES_PER_REGION = 20;
const DISTRICTS = ['', 'North', 'South', 'Airport', 'Industrial Park', 'East', 'Harbor & Rail Yard', 'West'];

export function organisation(_company: Company): Organisation {
  const source = random('organisation');
  const locations = new Map<string, Location>();
  const branches: Branch[] = [];
  // The counters belong to one call, so every new tree begins again at 01.
  const numbers = new Map<string, number>();

  // Children keep the order in which they are added, so a region lists its two teams before its
  // branches.
  const add = (id: string, name: string, role: Role, parent?: Location, more: Partial<Location> = {}) => {
    const location: Location = { id, name, role, parent, children: [], ...more };
    parent?.children.push(location);
    locations.set(id, location);
    return location;
  };
  // Counts separately for each prefix but across the whole tree. The group and the division called
  // Canada therefore get different ids, GP03 and DV07. From 100 on an id simply grows longer.
  const numbered = (prefix: string) => {
    const number = (numbers.get(prefix) ?? 0) + 1;
    numbers.set(prefix, number);
    return prefix + String(number).padStart(2, '0');
  };

  const top = add('EXEC', 'Torvek Industries', 'EXEC');
  for (const [country, groups] of Object.entries(STRUCTURE)) {
    // The key holds the id in its first four characters, then a blank, then the name: US00 and
    // United States.
    const corp = add(country.slice(0, 4), country.slice(5), 'CORP', top);
    for (const [groupName, divisions] of Object.entries(groups)) {
      const group = add(numbered('GP'), `${groupName} Group`, 'GRP', corp);
      for (const [divisionName, regions] of Object.entries(divisions)) {
        const division = add(numbered('DV'), `${divisionName} Division`, 'DIV', group);
        add(numbered('CAM'), teamName(source), 'TEAM', division, { teamType: 4 });
        for (const name of regions) {
          const region = add(numbered('RG'), name, 'REG', division);
          add(numbered('SPV'), teamName(source), 'TEAM', region, { teamType: 2 });
          add(numbered('OSV'), teamName(source), 'TEAM', region, { teamType: 1 });
          // Each region name in the structure must occur as the region of at least one city.
          // Otherwise the list is empty, no city is found and the loop fails.
          const places = cities.filter((city) => city.region === name);
          for (let at = 0; at < BRANCHES_PER_REGION; at++) {
            const city = places[at % places.length]!;
            // Goes once around the cities before the next district is used, and the first round
            // has no district. With 3 cities, branches 0 to 2 bear the city name alone and 3 to 5
            // add North. With 2 cities, branch 16 is past the eight districts and becomes "No.
            // 16".
            const district = DISTRICTS[Math.floor(at / places.length)] ?? `No. ${at}`;
            // The state is the prefix, so branches are counted by state even where regions share
            // one. Trimming removes the blank left by an empty district.
            const branch = makeBranch(source, numbered(city.state), `${city.name} ${district}`.trim(), city);
            branches.push(branch);
            add(branch.id, branch.name, 'BRCH', region, { branch });
          }
        }
      }
    }
  }
  return { top, locations, branches };
}

function teamName(source: Random): string {
  return `${personName(source).family} Team`;
}

function makeBranch(source: Random, id: string, name: string, city: City): Branch {
  // Drawn for every branch, including the one in ten or so that ends up without a manager.
  const { given, family } = personName(source);
  // Draws anew in each call, so latitude and longitude shift independently: a draw of 1/4 takes
  // 0.05 degrees away. This keeps branches of one city apart on a map.
  const near = (degrees: number) => Number((degrees + (source.next() - 0.5) / 5).toFixed(5));
  return {
    id,
    name,
    address: place(source, city),
    latitude: near(city.latitude),
    longitude: near(city.longitude),
    phone: phone(source),
    fax: source.chance(0.8) ? phone(source) : '',
    email: `${id.toLowerCase()}@torvek.example`,
    manager: source.chance(0.9)
      ? { name: `${given} ${family}`, email: email(given, family, 'torvek.example') }
      : undefined,
    hours: source.pick(['weekdays', 'weekdays', 'weekdays', 'saturdays', 'always', 'unknown']),
  };
}

/** The locations above one, the nearest first. */
export function above(location: Location): Location[] {
  // Ends at the top, which has no parent and gives an empty list. A branch gives five: region,
  // division, group, country and head office.
  return location.parent ? [location.parent, ...above(location.parent)] : [];
}

/** The nearest location of a role, from the location itself upwards. */
export function upTo(role: Role, location: Location): Location | undefined {
  // The location itself counts, so a region asked for REG returns itself. A team directly under a
  // division has no REG above it and gives undefined.
  return [location, ...above(location)].find((each) => each.role === role);
}

/**
 * A location lies within itself. Objects are compared and not ids, so both must come from the same
 * tree.
 */
export function isWithin(location: Location, other: Location): boolean {
  return location === other || above(location).includes(other);
}
