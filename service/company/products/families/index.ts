/*
 * Joins the four groups of families into one list, bearings first, supplies last.
 */
import type { Family } from '../family.ts';
import { bearings } from './bearings.ts';
import { drives } from './drives.ts';
import { fluids } from './fluids.ts';
import { supplies } from './supplies.ts';

export const families: readonly Family[] = [...bearings, ...drives, ...fluids, ...supplies];
