export { nothing } from 'lit-html';
export { html, svg } from '../template';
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
  spare,
} from './configs';
export { CollapsibleContainer } from './collapsible';
export { Component, type Side, type Tab } from './component';
export { Container, type AddOptions, type RemoveOptions } from './container';
export { bindings, define, type Tree } from './define';
export { Display, type Content } from './display';
export { keepKeyboard } from './keyboard-place';
export { leaveTop, leaveTrays, Panel } from './panel';
export { above, isRegistered, make, named, preload, register, type Types } from './registry';
export { seeAgain } from './seen';
export { gathered, validation, type Validation } from './validation';
export { countVisits, type TrackedView, type Visit } from './visits';
