export { DynamicInputWidget } from './dynamic-input-widget';
export { EmailWidget } from './email-widget';
