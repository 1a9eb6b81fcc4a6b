/*
 * Makes the abstract `Choice` a field that can be created, unchanged.
 */
import { define } from '../../foundation/component';
import { Choice } from './choice';

export class Checkbox extends define(Choice, { type: 'tq_checkbox' }) {}
