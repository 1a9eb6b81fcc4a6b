import { boolean, each, number, record, text } from '../../data/record';

/** What the server may say of one input of an order; the keys are added to the input's name. */
const rule = {
  ErrorMessage: text(),
  FieldLength: number(),
  Format: text(),
  FormatJS: text(),
  InformationOnly: boolean(),
  MaxLength: number(),
  MinLength: number(),
  Required: boolean(),
};

type Rule = typeof rule;
type RuleOf<Input extends string> = {
  readonly [Name in keyof Rule as `${Input}${Name}`]: Rule[Name];
};

const rulesOf = <const Input extends string>(input: Input) =>
  Object.fromEntries(Object.entries(rule).map(([name, field]) => [input + name, field])) as RuleOf<Input>;

/** A customer's rules for what is written on their orders. */
export class OrderEdits extends record('order edits', {
  ...rulesOf('customerPoNo'),
  ...rulesOf('customerPoLineNo'),
  ...rulesOf('customerReleaseNo'),
  ...rulesOf('customerStockNo'),
  ...rulesOf('customerBinLocation'),
  ...rulesOf('customerRfqNo'),
  ...rulesOf('endUser'),
  ...rulesOf('handlingInst'),
  ...rulesOf('projectDistCd'),
  ...rulesOf('requestor'),
  customerPoLineNoHardRequired: boolean(),
  ...each(text(), ['customerBinLocationDisplayLabel', 'customerRfqNoDisplayLabel', 'endUserDisplayLabel']),
  ...each(text(), ['handlingInstDisplayLabel', 'projectDistCdDisplayLabel', 'requestorDisplayLabel']),
  ...each(boolean(), ['checkForDuplicate', 'costCenterRequired', 'costEditsFlag', 'displayFreightRules']),
  ...each(boolean(), ['editEDIShippers', 'editFOBofOC', 'lineMustShipComplete']),
  ...each(boolean(), ['customerWillNotPayFreight', 'customerWillNotPayFreightInformationOnly']),
  ...each(boolean(), ['directPurShipAllowed', 'directPurShipAllowedInformationOnly']),
  validPurFOBTermsInformationOnly: boolean(),
  ...each(text(), ['customerWillNotPayFreightErrorMessage', 'directPurShipAllowedErrorMessage']),
  validPurFOBTermsErrorMessage: text(),
  /** Carrier and premium by where the goods come from: own stock, centers, other branches, a supplier. */
  ...each(text(), ['localStkCarrier', 'localStkPrem', 'othDCCarrier', 'othDCPrem', 'othTqBrCarrier']),
  ...each(text(), ['othTqBrPrem', 'supMfrCarrier', 'supMfrPrem', 'svcDCCarrier', 'svcDCPrem']),
}) {}
