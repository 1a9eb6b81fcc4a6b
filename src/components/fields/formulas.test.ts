/*
 * Feeds `workOut` with typed texts and compares the resulting texts, for formulas that depend on
 * each other, on unusable input or on themselves in a circle.
 */
import { expect, test } from 'vitest';
import { workOut, type Formula } from './formulas';

const formula = (name: string, text: string, decimals: number | null = null): Formula => ({
  name,
  formula: text,
  decimals,
});
const typed: Record<string, string> = { OLD: '18.40', NEW: '11.84', QTY: '48', LARGE: '1,234', LOSS: ' -2 ' };
const work = (...formulas: Formula[]) => workOut(formulas, (name) => typed[name]);

test('formulas use typed values and each other, wherever they stand', () => {
  // YEAR stands before EACH, so the first round reads EACH as 0; the second has 6.56 * 48 =
  // 314.88.
  const results = work(
    formula('YEAR', '{EACH} * {QTY}', 2),
    formula('EACH', '{OLD} - {NEW}', 2),
    formula('PCT', '100 * {EACH} / {OLD}', 1),
    formula('MORE', '{OLD} - {LOSS}'),
  );
  expect(results).toEqual({ YEAR: '314.88', EACH: '6.56', PCT: '35.7', MORE: '20.4' });
});

test('what is missing or no number counts as 0, and what cannot be worked out stays empty', () => {
  const results = work(
    formula('A', '{LARGE} + {MISSING} + 1'),
    formula('B', '{QTY} / {MISSING}', 2),
    formula('C', 'QTY * 2'),
    formula('D', '0 - 0.001', 2),
  );
  // "1,234" isn't spelled as a number, so A is 0 + 0 + 1. D rounds to zero and loses its minus
  // sign.
  expect(results).toEqual({ A: '1', B: '', C: '', D: '0.00' });
});

test('formulas that need each other come to an end', () => {
  // Two formulas get two rounds: both give 1 from an empty start, then 2.
  expect(work(formula('A', '{B} + 1'), formula('B', '{A} + 1'))).toEqual({ A: '2', B: '2' });
});
