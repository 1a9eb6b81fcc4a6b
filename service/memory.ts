/**
 * Keeps what was made at first use, by the function that makes it:
 *
 *     const branches = (company: Company): Branch[] => …;
 *     call.company.get(branches)
 *
 * So nothing is made before somebody asks, and every subject declares its own state.
 */
export class Memory {
  private readonly kept = new Map<unknown, unknown>();

  get<T>(make: (memory: this) => T): T {
    if (!this.kept.has(make)) this.kept.set(make, make(this));
    return this.kept.get(make) as T;
  }
}
