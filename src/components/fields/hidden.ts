import { define } from '../../foundation/component';
import { Input } from './input';

/** A value that travels with a form and isn't shown. */
export class Hidden extends define(Input, { type: 'tq_hidden', settings: { hidden: true } }) {}
