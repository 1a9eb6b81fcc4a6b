/** Fields that belong together, as in `element(fieldPanel.Address, { title: 'Shipping Address' })`. */
export * as fieldPanel from './panels';
