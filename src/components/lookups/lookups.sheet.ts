/*
 * Sets up the look-up fields with invented data so that each can be seen in several states: with a
 * value, disabled or read-only, and opened. The closed ones are described by `specimen`; the
 * opened ones have a `screen` function that creates the field and passes it to `open` when called.
 */
import { record, text } from '../../data/record';
import { create, html, type Component } from '../../foundation/component';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { FastFind } from './fast-find';
import { Customer, FastFindTree } from './fast-finds';
import { FilteredSelect } from './filtered-select';

class Maker extends record('maker', { CODE: text(), NAME: text() }) {}

const names = ['Halvorn', 'Ostrand', 'Morrow', 'Kessim', 'Corvane', 'Dorwick', 'Ellmar', 'Fenwright'];
/**
 * Code and name are the same here, so a specimen's `value` can be given as the name.
 */
const makers = {
  store: { model: Maker, data: names.map((NAME) => ({ CODE: NAME, NAME })) },
  displayField: 'NAME',
  valueField: 'CODE',
  placeholder: 'Select Manufacturer',
};
/**
 * `as const` keeps 'local' a literal type instead of widening it to string.
 */
const here = { ...makers, queryMode: 'local', queryParam: 'NAME' } as const;

const open = (field: Component & { expand(): void }) => {
  document.body.append(field.el);
  field.expand();
};

/**
 * Each group has one leaf whose id is the name with " 1" behind it, which is where the tree's
 * value "Seals 1" comes from.
 */
const groups = ['Bearings', 'Seals', 'Belts & Sheaves'].map((name) => ({
  id: name,
  text: name,
  children: [{ id: `${name} 1`, text: `Small ${name}`, leaf: true }],
}));

/**
 * The record class is imported only when this screen is asked for, not along with the sheet.
 */
async function openTree() {
  const { ProductGroupCode } = await import('../../data/code-lists/code-records');
  const store = { model: ProductGroupCode, data: groups };
  open(
    create(FastFindTree, {
      store,
      queryMode: 'local',
      displayField: 'text',
      valueField: 'id',
      value: 'Seals 1',
    }),
  );
}

export default [
  specimen('Fast find', FastFind, here, {
    long: { value: 'Fenwright' },
    disabled: { value: 'Morrow', disabled: true },
  }),
  specimen(
    'Filtered select',
    FilteredSelect,
    { ...makers, filterField: 'NAME' },
    {
      long: { value: 'Morrow', displayTpl: (maker) => html`<b>${maker.NAME}</b><br />Ridgeport, Georgia` },
      disabled: { value: 'Morrow', readOnly: true },
    },
  ),
  specimen('Customer', Customer, {}, {}, true),
  { title: 'Fast find, open', screen: () => open(create(FastFind, { ...here, value: 'Morrow' })) },
  { title: 'Customer, open', screen: () => open(create(Customer)) },
  { title: 'Tree, open', screen: openTree },
] satisfies Specimen[];
