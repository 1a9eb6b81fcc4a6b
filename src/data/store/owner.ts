/** With these words end the names by which operations ask whose rows they give: of a location, an account, an order. */
const keys = new Set(['LOC', 'LOCATION', 'NO', 'NUM', 'NUMBER', 'ID', 'ACCT', 'ACCOUNT', 'CUSTOMER', 'TEAM']);

/** Whether a parameter such as `tqLoc`, `CUSTOMER_NO` or `OTW_currLoc` says whose the rows are. */
export function namesOwner(name: string): boolean {
  const words = name.replaceAll(/([a-z])([A-Z])/g, '$1_$2').split('_');
  return keys.has(words.at(-1)!.toUpperCase());
}
