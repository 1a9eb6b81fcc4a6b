/*
 * Offers the e-mail list as a specimen, filled in with two addresses.
 */
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { EmailWidget } from '.';

export default [
  specimen('E-mail recipients', EmailWidget, { value: ['ida@mill.example', 'jon@mill.example'] }, {}, true),
] satisfies Specimen[];
