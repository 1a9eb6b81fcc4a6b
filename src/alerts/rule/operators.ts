import { validCodes } from '../../data/code-lists/valid-codes';

/** How criteria can compare. */
export const operatorNames = (): readonly { readonly id: number; readonly name: string }[] =>
  (validCodes.getCodes('alerts_operators')?.rows ?? []).map((code) => ({
    id: Number(code.CODE),
    name: code.NAME,
  }));
