export { html, nothing, svg } from 'lit-html';
export { Base, create } from './base';
export {
  bound,
  Bound,
  element,
  ElementConfig,
  field,
  type FieldHolder,
  type Given,
  type Kind,
  type Slot,
} from './configs';
export { Component, type Side, type Tab } from './component';
export { Container } from './container';
export { bindings, define, type Tree } from './define';
export { Display, type Content } from './display';
export { leaveTop, Panel } from './panel';
export { above, isRegistered, make, named, register, type Types } from './registry';
