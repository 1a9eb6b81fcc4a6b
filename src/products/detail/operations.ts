/*
 * Declares two server operations by name, with the parameters each requires: one submits feedback,
 * the other asks for the locations of an item.
 */
import { operation } from '../../data/request/operation';
import { service } from '../../data/request/service';

// What only the page of a product asks.

export const feedback = service({
  submitProduct: operation({
    name: 'Feedback.SubmitProduct',
    changes: [],
    adds: true,
    required: ['parameters'],
  }),
});

export const productLocations = operation({
  name: 'Sourcing.AllLocations',
  shows: [],
  required: ['tqLoc', 'itemNo', 'mfrCtlNo', 'groupSerial'],
});
