/** Who can sign in, to try things out: the passwords are samples and open nothing else. */
export type User = StaffUser | CustomerUser;

interface Account {
  name: string;
  password: string;
}

export interface StaffUser extends Account {
  type: 'ULDA';
  /** Access-control codes. */
  rights: readonly string[];
}

export interface CustomerUser extends Account {
  type: 'TQCOM';
}
