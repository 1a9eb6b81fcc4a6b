/**
 * The heights of many rows, most of them guessed: where a row begins and which row stands at a place, each in
 * a few steps also for fifty thousand rows.
 */
export class Heights {
  #heights = new Float64Array(0);
  #isMeasured = new Uint8Array(0);
  /** Sums over ranges: entry i covers the rows (i - lowest bit of i) to i. */
  #sums = new Float64Array(1);
  #guess: number;
  #measured = 0;
  #measuredTotal = 0;
  count = 0;

  constructor(guess: number) {
    this.#guess = guess;
  }

  /** Every height is a guess again: the average of what has been measured so far. */
  reset(count: number) {
    if (this.#measured) this.#guess = Math.max(1, Math.round(this.#measuredTotal / this.#measured));
    this.#measured = 0;
    this.#measuredTotal = 0;
    this.count = count;
    this.#heights = new Float64Array(count).fill(this.#guess);
    this.#isMeasured = new Uint8Array(count);
    this.#sums = new Float64Array(count + 1);
    for (let index = 1; index <= count; index++) this.#sums[index] = this.#guess * (index & -index);
  }

  /** More rows at the end, or fewer: what has been measured stays. */
  resize(count: number) {
    const [heights, isMeasured] = [this.#heights, this.#isMeasured];
    this.reset(count);
    for (let index = 0; index < Math.min(count, heights.length); index++)
      if (isMeasured[index]) this.measure(index, heights[index]!);
  }

  get(index: number): number {
    return this.#heights[index] ?? 0;
  }

  isMeasured(index: number): boolean {
    return this.#isMeasured[index] === 1;
  }

  /** Notes the height of a row that was drawn; answers by how much the rows below move. */
  measure(index: number, height: number): number {
    const change = height - this.#heights[index]!;
    if (!this.#isMeasured[index]) {
      this.#isMeasured[index] = 1;
      this.#measured++;
      this.#measuredTotal += height;
    }
    if (!change) return 0;
    this.#heights[index] = height;
    for (let each = index + 1; each <= this.count; each += each & -each) this.#sums[each]! += change;
    return change;
  }

  /** Where a row begins. */
  top(index: number): number {
    let sum = 0;
    for (let each = Math.min(index, this.count); each > 0; each -= each & -each) sum += this.#sums[each]!;
    return sum;
  }

  get total(): number {
    return this.top(this.count);
  }

  /** The row that stands at a place; the last one below the end. */
  at(place: number): number {
    let index = 0;
    let left = place;
    for (let step = 2 ** Math.floor(Math.log2(this.count || 1)); step >= 1; step /= 2) {
      const next = index + step;
      if (next > this.count || this.#sums[next]! > left) continue;
      index = next;
      left -= this.#sums[next]!;
    }
    return Math.min(index, this.count - 1);
  }
}
