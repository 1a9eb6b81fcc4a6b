const number = /\d+\.?\d*|\.\d+/y;
const reference = /\{([A-Z_]*)\}/y;

/**
 * Works out sums such as "12+12+6", and formulas such as "({OLD_PRICE} - {NEW_PRICE}) * {QTY}", whose values are
 * asked for by their names. Numbers, references, + - * / and parentheses are all that there is; null for any other
 * text, and where the result isn't a number.
 */
export function calculate(text: string, valueOf: (name: string) => number = () => NaN): number | null {
  let at = 0;

  const skipBlanks = () => {
    while (text[at] === ' ') at++;
  };
  const take = (signs: string): string | null => {
    skipBlanks();
    const sign = text[at];
    if (sign === undefined || !signs.includes(sign)) return null;
    at++;
    return sign;
  };
  const match = (pattern: RegExp) => {
    skipBlanks();
    pattern.lastIndex = at;
    const found = pattern.exec(text);
    if (found) at = pattern.lastIndex;
    return found;
  };

  const factor = (): number => {
    const sign = take('+-');
    if (sign) return sign === '-' ? -factor() : factor();
    if (take('(')) {
      const inner = sum();
      return take(')') ? inner : NaN;
    }
    const found = match(number);
    if (found) return Number(found[0]);
    const named = match(reference);
    return named ? valueOf(named[1]!) : NaN;
  };
  const product = (): number => {
    let result = factor();
    for (let sign = take('*/'); sign; sign = take('*/'))
      result = sign === '*' ? result * factor() : result / factor();
    return result;
  };
  const sum = (): number => {
    let result = product();
    for (let sign = take('+-'); sign; sign = take('+-'))
      result = sign === '+' ? result + product() : result - product();
    return result;
  };

  const result = sum();
  skipBlanks();
  return at === text.length && Number.isFinite(result) ? result : null;
}
