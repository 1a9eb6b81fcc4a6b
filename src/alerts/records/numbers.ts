/** Members of rules, their types and alerts that hold numbers, which the server may write as text. */
const numeric = new Set([
  'ID',
  'BASE',
  'VERSION',
  'CATEGORY_CD',
  'TYPE_CD',
  'OPERATOR',
  'VALID_OPS',
  'DISPLAY_FIELDS',
  'MIN_VALUE',
  'MAX_VALUE',
  'MIN_LENGTH',
  'FREQUENCY',
  'HOUR',
  'DAY',
  'MONTH',
]);

/** Reads what the server says of rules: numbers are numbers afterwards, texts without blanks around them, at any depth. */
export function readNumbers<T>(value: T, name = ''): T {
  // People are known by text.
  if (name === 'SUBSCRIBERS') return value;
  if (Array.isArray(value)) return value.map((each: unknown) => readNumbers(each, name)) as T;
  if (typeof value === 'string')
    return (numeric.has(name) && value.trim() ? Number(value) : value.trim()) as T;
  if (typeof value !== 'object' || value === null) return value;
  const members = Object.entries(value).map(([member, each]) => [member, readNumbers(each, member)]);
  return Object.fromEntries(members) as T;
}
