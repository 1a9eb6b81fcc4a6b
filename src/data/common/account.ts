import type { Params } from '../store';

type Value = string | number | null;

/** What names an account in the server's rows. Rows of customers may name their national account too. */
export interface AccountRow {
  readonly TQ_LOC?: Value;
  readonly CUSTOMER_NO?: Value;
  readonly NATL_ACCT_NO?: Value;
  /** Where a national account is kept, if that isn't TQ_LOC, and the number of its agreement. */
  readonly PA_TQ_LOC?: Value;
  readonly PA_CA_CTL_NO?: Value;
}

/** An account in an address such as "customer/detail/:tqLoc/:custInfo". */
export interface AccountAddress {
  readonly tqLoc: string;
  /** "10000100_TX13", or "10000100" alone; of a national account "000700_TX13_40000", whose last part may be empty. */
  readonly custInfo: string;
}

const textOf = (value: Value | undefined) => String(value ?? '').trim();
const capitals = (value?: Value) => textOf(value).toUpperCase();

/** Locations have four characters, so that a number can follow at once. */
const locationLength = 4;

/**
 * Which account something is about: a customer of a branch, or a national account. Its number alone doesn't name
 * it: the same one may be somebody else's elsewhere.
 */
export class Account {
  private constructor(
    readonly isNational: boolean,
    readonly location: string,
    readonly number: string,
    /** Of a national account's agreement; empty where nobody knows it. */
    readonly controlNo: string,
    /** As which location the server is asked for it, where that isn't its own. */
    private readonly place = location,
  ) {}

  static local(location: string, number: string) {
    return new Account(false, capitals(location), textOf(number), '');
  }

  static national(location: string, number: string, controlNo = '') {
    return new Account(true, capitals(location), textOf(number), textOf(controlNo));
  }

  /** Null for a row without any number. */
  static of(row: AccountRow | null | undefined): Account | null {
    const [place, number] = [capitals(row?.TQ_LOC), textOf(row?.CUSTOMER_NO)];
    if (number) return new Account(false, place, number, '');
    const national = textOf(row?.NATL_ACCT_NO);
    const location = capitals(row?.PA_TQ_LOC) || place;
    return national ? new Account(true, location, national, textOf(row?.PA_CA_CTL_NO), place) : null;
  }

  /** Null where the address names none. A customer always belongs to the address's location. */
  static at({ tqLoc, custInfo }: AccountAddress): Account | null {
    const place = capitals(tqLoc);
    const [number = '', location = '', controlNo] = custInfo.split('_').map((part) => capitals(part));
    if (!place || !number) return null;
    return location && controlNo !== undefined
      ? new Account(true, location, number, controlNo, place)
      : new Account(false, place, number, '');
  }

  /** From location and number written together, as in "TX13000700"; see `key`. */
  static keyed(key: string, isNational: boolean) {
    const [location, number] = [key.slice(0, locationLength), key.slice(locationLength)];
    return isNational ? Account.national(location, number) : Account.local(location, number);
  }

  is(other: Account | null | undefined): boolean {
    return (
      !!other &&
      this.isNational === other.isNational &&
      this.number === other.number &&
      this.location === other.location &&
      (!this.controlNo || !other.controlNo || this.controlNo === other.controlNo)
    );
  }

  /** As people read it, and as savings and alerts name national accounts: "TX13000700". */
  get key() {
    return this.location + this.number;
  }

  get address(): AccountAddress {
    const { isNational, location, number, controlNo, place } = this;
    const custInfo = [number, location, ...(isNational ? [controlNo] : [])].join('_');
    return { tqLoc: place.toLowerCase(), custInfo: custInfo.toLowerCase() };
  }

  /** Its number alone, as operations call it. */
  get numbers(): Params {
    return this.isNational ? { NATL_ACCT_NO: this.number } : { CUSTOMER_NO: this.number };
  }

  /** What most operations ask for. */
  get params(): Params {
    return { TQ_LOC: this.place, EMULATION_LOC: this.place, ...this.numbers };
  }

  /** The same in the queries of addresses, and for operations that write names this way. */
  get query() {
    const { isNational, place: tqLoc, number } = this;
    return isNational ? { tqLoc, natlAcctNo: number } : { tqLoc, customerNo: number };
  }
}
