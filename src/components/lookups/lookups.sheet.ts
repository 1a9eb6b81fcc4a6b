import { record, text } from '../../data/record';
import { create } from '../../foundation/component';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { FastFind } from './fast-find';

class Maker extends record('maker', { CODE: text(), NAME: text() }) {}

const names = ['Halvorn', 'Ostrand', 'Morrow', 'Kessim', 'Corvane', 'Dorwick', 'Ellmar', 'Fenwright'];
const makers = {
  store: { model: Maker, data: names.map((NAME) => ({ CODE: NAME, NAME })) },
  queryMode: 'local',
  queryParam: 'NAME',
  displayField: 'NAME',
  valueField: 'CODE',
  placeholder: 'Select Manufacturer',
} as const;

const open = () => {
  const field = create(FastFind, { ...makers, value: 'Morrow' });
  document.body.append(field.el);
  field.expand();
};

export default [
  specimen('Fast find', FastFind, makers, {
    long: { value: 'Fenwright' },
    disabled: { value: 'Morrow', disabled: true },
  }),
  { title: 'Fast find, open', screen: open },
] satisfies Specimen[];
