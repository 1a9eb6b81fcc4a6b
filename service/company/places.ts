/** Countries, states and cities in which the sample company has something to do. */

export interface State {
  /**
   * Unique only within its own list: "CA" is Canada among the countries and California among the
   * US states, and "NL" stands in three lists. Looking up a state by code therefore needs its
   * country too.
   */
  code: string;
  /**
   * May hold spaces, commas and accents, as in "Korea, Republic of".
   */
  name: string;
}

/**
 * `countryCode` compares whole names from this list, ignoring case, so changing a name changes
 * what it recognises. A name that matches no row also comes out as "US": "canada" gives "CA", but
 * "South Korea" gives "US". `table` can be called here, above its definition, because function
 * declarations are hoisted; an arrow function in a `const` would fail while the module loads.
 */
export const countries = table(`
US United States
CA Canada
MX Mexico
AU Australia
AT Austria
BE Belgium
BR Brazil
CL Chile
CI Côte d'Ivoire
DE Germany
FR France
GB United Kingdom
IE Ireland
IN India
IT Italy
JP Japan
KR Korea, Republic of
NL Netherlands
NZ New Zealand
PR Puerto Rico
SG Singapore
ES Spain
CH Switzerland`);

/** The code of a country that somebody has written; without one it is the company's own. */
export const countryCode = (written = '') =>
  countries.find(({ name }) => name.toLowerCase() === written.toLowerCase())?.code ?? 'US';

/**
 * The fifty states and the District of Columbia, sorted by name and not by code. Puerto Rico is in
 * the list of countries instead.
 */
export const usStates = table(`
AL Alabama
AK Alaska
AZ Arizona
AR Arkansas
CA California
CO Colorado
CT Connecticut
DE Delaware
DC District of Columbia
FL Florida
GA Georgia
HI Hawaii
ID Idaho
IL Illinois
IN Indiana
IA Iowa
KS Kansas
KY Kentucky
LA Louisiana
ME Maine
MD Maryland
MA Massachusetts
MI Michigan
MN Minnesota
MS Mississippi
MO Missouri
MT Montana
NE Nebraska
NV Nevada
NH New Hampshire
NJ New Jersey
NM New Mexico
NY New York
NC North Carolina
ND North Dakota
OH Ohio
OK Oklahoma
OR Oregon
PA Pennsylvania
RI Rhode Island
SC South Carolina
SD South Dakota
TN Tennessee
TX Texas
UT Utah
VT Vermont
VA Virginia
WA Washington
WV West Virginia
WI Wisconsin
WY Wyoming`);

/**
 * Ten provinces and three territories. The second column of the Canadian cities below uses these
 * codes, and nothing checks that they agree.
 */
export const caProvinces = table(`
AB Alberta
BC British Columbia
MB Manitoba
NB New Brunswick
NL Newfoundland and Labrador
NS Nova Scotia
NT Northwest Territories
NU Nunavut
ON Ontario
PE Prince Edward Island
QC Quebec
SK Saskatchewan
YT Yukon`);

/**
 * Several codes also occur in the other lists, such as "CO" for Coahuila and Colorado, or "BC" for
 * Baja California and British Columbia.
 */
export const mxStates = table(`
AG Aguascalientes
BC Baja California
BS Baja California Sur
CM Campeche
CS Chiapas
CH Chihuahua
CO Coahuila
CL Colima
DF Ciudad de México
DG Durango
GT Guanajuato
GR Guerrero
HG Hidalgo
JA Jalisco
EM Estado de México
MI Michoacán
MO Morelos
NA Nayarit
NL Nuevo León
OA Oaxaca
PU Puebla
QT Querétaro
QR Quintana Roo
SL San Luis Potosí
SI Sinaloa
SO Sonora
TB Tabasco
TM Tamaulipas
TL Tlaxcala
VE Veracruz
YU Yucatán
ZA Zacatecas`);

/**
 * Codes of two and three letters are mixed here, so a row can't be cut at a fixed width. No city
 * below lies in Australia.
 */
export const auStates = table(`
ACT Australian Capital Territory
NSW New South Wales
NT Northern Territory
QLD Queensland
SA South Australia
TAS Tasmania
VIC Victoria
WA Western Australia`);

/**
 * Only the countries that have cities below, far fewer than `countries`. `CITIES` is a record over
 * this type, so a code added here doesn't compile until it has a text of its own there.
 */
export type CountryCode = 'US' | 'CA' | 'MX';

/**
 * One row of `CITIES`, taken apart, together with the country under which the row stands.
 */
export interface City {
  /**
   * Comes from the key in `CITIES`; the rows themselves don't carry it.
   */
  country: CountryCode;
  /** The region of the company to which its branches belong. */
  region: string;
  /**
   * A code from the list of states that belongs to `country`, for example "NL" in `mxStates` for
   * Monterrey.
   */
  state: string;
  /**
   * Not unique: there is a Portland in Maine and another in Oregon, so a city has to be told by
   * its state as well.
   */
  name: string;
  /**
   * Outside the US this holds some other local area, such as "Metro Vancouver" or "Mauricie".
   */
  county: string;
  /** The beginning of its postal codes. */
  postal: string;
  /**
   * In degrees, positive to the north.
   */
  latitude: number;
  /**
   * In degrees, negative to the west, as it is for every city here.
   */
  longitude: number;
}

/** Region, state, beginning of the postal codes, latitude, longitude, city, county. */
const CITIES: Record<CountryCode, string> = {
  US: `
New England|ME|041|43.66|-70.26|Portland|Cumberland
New England|NH|031|42.99|-71.46|Manchester|Hillsborough
New England|VT|054|44.48|-73.21|Burlington|Chittenden
New England|MA|021|42.36|-71.06|Boston|Suffolk
New England|MA|016|42.26|-71.80|Worcester|Worcester
New England|RI|029|41.82|-71.41|Providence|Providence
New England|CT|061|41.77|-72.67|Hartford|Hartford
Empire State|NY|142|42.89|-78.88|Buffalo|Erie
Empire State|NY|146|43.16|-77.61|Rochester|Monroe
Empire State|NY|132|43.05|-76.15|Syracuse|Onondaga
Empire State|NY|122|42.65|-73.76|Albany|Albany
Empire State|NY|117|40.77|-73.20|Ronkonkoma|Suffolk
Mid-Atlantic|NJ|071|40.74|-74.17|Newark|Essex
Mid-Atlantic|PA|191|39.95|-75.17|Philadelphia|Philadelphia
Mid-Atlantic|PA|181|40.60|-75.49|Allentown|Lehigh
Mid-Atlantic|DE|198|39.75|-75.55|Wilmington|New Castle
Mid-Atlantic|MD|212|39.29|-76.61|Baltimore|Baltimore City
Allegheny|PA|152|40.44|-80.00|Pittsburgh|Allegheny
Allegheny|PA|165|42.13|-80.09|Erie|Erie
Allegheny|WV|253|38.35|-81.63|Charleston|Kanawha
Allegheny|VA|240|37.27|-79.94|Roanoke|Roanoke City
Allegheny|VA|232|37.54|-77.44|Richmond|Richmond City
Carolinas|NC|282|35.23|-80.84|Charlotte|Mecklenburg
Carolinas|NC|274|36.07|-79.79|Greensboro|Guilford
Carolinas|NC|271|36.10|-80.24|Winston-Salem|Forsyth
Carolinas|SC|296|34.85|-82.39|Greenville|Greenville
Carolinas|SC|294|32.78|-79.93|North Charleston|Charleston
Southeast|GA|303|33.75|-84.39|Atlanta|Fulton
Southeast|GA|314|32.08|-81.09|Savannah|Chatham
Southeast|AL|352|33.52|-86.80|Birmingham|Jefferson
Southeast|AL|366|30.69|-88.04|Mobile|Mobile
Southeast|MS|392|32.30|-90.18|Jackson|Hinds
Florida|FL|322|30.33|-81.66|Jacksonville|Duval
Florida|FL|336|27.95|-82.46|Tampa|Hillsborough
Florida|FL|328|28.54|-81.38|Orlando|Orange
Florida|FL|331|25.76|-80.19|Miami|Miami-Dade
Ohio Valley|OH|441|41.50|-81.69|Cleveland|Cuyahoga
Ohio Valley|OH|432|39.96|-83.00|Columbus|Franklin
Ohio Valley|OH|452|39.10|-84.51|Cincinnati|Hamilton
Ohio Valley|KY|402|38.25|-85.76|Louisville|Jefferson
Ohio Valley|IN|462|39.77|-86.16|Indianapolis|Marion
Ohio Valley|IN|468|41.08|-85.14|Fort Wayne|Allen
Great Lakes|MI|482|42.33|-83.05|Detroit|Wayne
Great Lakes|MI|495|42.96|-85.67|Grand Rapids|Kent
Great Lakes|WI|532|43.04|-87.91|Milwaukee|Milwaukee
Great Lakes|WI|543|44.51|-88.01|Green Bay|Brown
Great Lakes|IL|606|41.88|-87.63|Chicago|Cook
Great Lakes|IL|616|40.69|-89.59|Peoria|Peoria
Northern Plains|MN|554|44.98|-93.27|Minneapolis|Hennepin
Northern Plains|MN|558|46.79|-92.10|Duluth|St. Louis
Northern Plains|IA|503|41.59|-93.62|Des Moines|Polk
Northern Plains|ND|581|46.88|-96.79|Fargo|Cass
Northern Plains|SD|571|43.55|-96.73|Sioux Falls|Minnehaha
Northern Plains|NE|681|41.26|-95.93|Omaha|Douglas
Heartland|MO|631|38.63|-90.20|St. Louis|St. Louis City
Heartland|MO|641|39.10|-94.58|Kansas City|Jackson
Heartland|KS|672|37.69|-97.34|Wichita|Sedgwick
Heartland|TN|381|35.15|-90.05|Memphis|Shelby
Heartland|TN|372|36.16|-86.78|Nashville|Davidson
Heartland|AR|722|34.75|-92.29|Little Rock|Pulaski
Gulf Coast|LA|701|29.95|-90.07|New Orleans|Orleans
Gulf Coast|LA|708|30.45|-91.19|Baton Rouge|East Baton Rouge
Gulf Coast|TX|770|29.76|-95.37|Houston|Harris
Gulf Coast|TX|777|30.08|-94.13|Beaumont|Jefferson
Gulf Coast|TX|784|27.80|-97.40|Corpus Christi|Nueces
Lone Star|TX|752|32.78|-96.80|Dallas|Dallas
Lone Star|TX|761|32.76|-97.33|Fort Worth|Tarrant
Lone Star|TX|782|29.42|-98.49|San Antonio|Bexar
Lone Star|TX|799|31.76|-106.49|El Paso|El Paso
Lone Star|OK|731|35.47|-97.52|Oklahoma City|Oklahoma
Lone Star|OK|741|36.15|-95.99|Tulsa|Tulsa
Mountain|CO|802|39.74|-104.99|Denver|Denver
Mountain|UT|841|40.76|-111.89|Salt Lake City|Salt Lake
Mountain|ID|837|43.62|-116.20|Boise|Ada
Mountain|MT|591|45.78|-108.50|Billings|Yellowstone
Mountain|WY|826|42.87|-106.31|Casper|Natrona
Desert|AZ|850|33.45|-112.07|Phoenix|Maricopa
Desert|AZ|857|32.22|-110.97|Tucson|Pima
Desert|NM|871|35.08|-106.65|Albuquerque|Bernalillo
Desert|NV|891|36.17|-115.14|Las Vegas|Clark
California|CA|900|34.05|-118.24|Los Angeles|Los Angeles
California|CA|937|36.74|-119.79|Fresno|Fresno
California|CA|946|37.80|-122.27|Oakland|Alameda
California|CA|958|38.58|-121.49|Sacramento|Sacramento
California|CA|921|32.72|-117.16|San Diego|San Diego
Pacific Northwest|WA|981|47.61|-122.33|Seattle|King
Pacific Northwest|WA|992|47.66|-117.43|Spokane|Spokane
Pacific Northwest|OR|972|45.52|-122.68|Portland|Multnomah
Pacific Northwest|AK|995|61.22|-149.90|Anchorage|Anchorage`,
  CA: `
Western Canada|AB|T2P|51.05|-114.07|Calgary|Calgary
Western Canada|AB|T5J|53.55|-113.49|Edmonton|Edmonton
Western Canada|BC|V5K|49.28|-123.12|Vancouver|Metro Vancouver
Western Canada|MB|R3C|49.90|-97.14|Winnipeg|Winnipeg
Western Canada|SK|S7K|52.13|-106.67|Saskatoon|Saskatoon
Eastern Canada|ON|M5V|43.65|-79.38|Toronto|Toronto
Eastern Canada|ON|L8P|43.26|-79.87|Hamilton|Hamilton
Eastern Canada|ON|P3E|46.49|-81.00|Greater Sudbury|Sudbury
Eastern Canada|QC|H2Y|45.50|-73.57|Montréal|Montréal
Eastern Canada|QC|G8T|46.34|-72.54|Trois-Rivières|Mauricie
Eastern Canada|NB|E2L|45.27|-66.06|Saint John|Saint John
Eastern Canada|NL|A1C|47.56|-52.71|St. John's|Avalon`,
  MX: `
México|NL|640|25.69|-100.32|Monterrey|Monterrey
México|JA|441|20.66|-103.35|Guadalajara|Guadalajara
México|EM|501|19.29|-99.66|Toluca|Toluca
México|QT|760|20.59|-100.39|Querétaro|Querétaro
México|CH|310|28.64|-106.09|Chihuahua|Chihuahua
México|SO|830|29.07|-110.96|Hermosillo|Hermosillo`,
};

/**
 * Built once, when the module loads, so `CITIES` has to be declared above. The cities keep the
 * order of the text: first US, then CA, then MX, each in the order of its rows.
 */
export const cities: City[] = (Object.keys(CITIES) as CountryCode[]).flatMap((country) =>
  lines(CITIES[country]).map((line) => {
    // Fields are taken by position, and the name and county come last in a row although they stand
    // earlier in the result. "New England|ME|041|43.66|-70.26|Portland|Cumberland" gives region
    // "New England", state "ME", postal "041" and name "Portland". A text missing at the end of a
    // row becomes empty, but a missing coordinate would become NaN.
    const [region = '', state = '', postal = '', latitude, longitude, name = '', county = ''] =
      line.split('|');
    // Only the coordinates become numbers. The postal beginning stays text, since "041" would lose
    // its zero and "T2P" is no number at all.
    return {
      country,
      region,
      state,
      name,
      county,
      postal,
      latitude: Number(latitude),
      longitude: Number(longitude),
    };
  }),
);

function table(text: string): State[] {
  return lines(text).map((line) => {
    // Only the first space separates, so that names may contain more of them: "NSW New South
    // Wales" is cut at 3 into "NSW" and "New South Wales". Each row needs that space; without one,
    // `end` is -1 and the code would lose its last letter.
    const end = line.indexOf(' ');
    return { code: line.slice(0, end), name: line.slice(end + 1) };
  });
}

/**
 * Splits a text into its rows. Line ends in a template literal are "\n" however the source file is
 * saved, so one separator is enough.
 */
function lines(text: string): string[] {
  // Trimming drops the line break after the opening backtick, which would otherwise yield an empty
  // first row. It works on the ends of the whole text only: a blank line in the middle would
  // become a row, and indented rows would keep their spaces.
  return text.trim().split('\n');
}
