import { Memory } from '../memory.ts';

/** The sample company: `company.get(customers)` makes the customers at first use and keeps what happens to them. */
export class Company extends Memory {}
