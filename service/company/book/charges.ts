import { random } from '../random.ts';

const TAX_RATES = [0, 0.04, 0.0575, 0.0625, 0.07, 0.0825];

/** What a state takes of a sale. */
export const taxRate = (state: string): number => random(`sales tax of ${state}`).pick(TAX_RATES);

/** In cents, by the ways of shipping; the company's own truck and will call cost nothing. */
const FREIGHT: Readonly<Record<string, number>> = { GR: 998, '2D': 4800, ND: 8500 };

export const freightOf = (shipMethod: string): number => FREIGHT[shipMethod] ?? 0;
